// Any text as the document that comes with an event.
#include "game/events/sidemap/SideMapEventData.h"
#include "packages/serialisation/Serialisation.h"

template<class T> static void Read(std::string_view text) {
    try {
        (void)Serialize(Deserialize<T>(text));
    } catch (const DataError&) {}
}

extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size) {
    Read<SideMapEventData>({data, size});
    return 0;
}

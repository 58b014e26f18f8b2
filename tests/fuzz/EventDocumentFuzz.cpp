// Any text as the documents that come with a side map and a collect shop.
#include "game/events/collectshop/CollectShopData.h"
#include "game/events/sidemap/SideMapEventData.h"

template<class T> static void Read(const Json& document) {
    try {
        T record;
        FromJson(document, record);
    } catch (const DataError&) {}
}

extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size) {
    const Json document = Json::parse(data, data + size, nullptr, false);
    if (document.is_discarded()) return 0;
    Read<SideMapEventData>(document);
    Read<CollectShopData>(document);
    return 0;
}

/*
 * Keeps what the steps make, finds it again by type, and collects the step bodies by row name.
 */
#include "Startup.h"

Startup::~Startup() {
    while (!made.empty()) made.pop_back();
}

// The type must be the very one given to Make: a base class finds nothing. Of two objects of one
// type, the earlier is returned.
void* Startup::Find(const std::type_info& type, const char* prettyFunction) const {
    for (const Made& each : made)
        if (*each.type == type) return each.object.get();
    throw NullReference("no earlier step of the start-up has made a " + TypeNameIn(prettyFunction));
}

void Startup::Read(const std::string& resource, void* record, const FieldType& type) {
    auto text = Engine::Current().resources.ReadText(resource, ".json");
    if (!text) throw DataError(resource + ".json is missing");
    try {
        FromJson(ParseJson(*text), record, type, {});
    } catch (const DataError& error) { throw DataError(resource + ".json: " + error.what()); }
}

// Made at the first call, since bodies are added while the statics of other files are being
// initialised, in no fixed order.
StartupBodies& ShippedStartupBodies() {
    static StartupBodies bodies;
    return bodies;
}

bool AddStartupBody(const char* row, Task<> (*body)(Startup&)) {
    ShippedStartupBodies()[row] = body;
    return true;
}

bool AddStartupBody(const char* row, void (*body)(Startup&)) {
    ShippedStartupBodies()[row] = [body](Startup& startup) {
        body(startup);
        TaskSource<> done;
        done.Finish();
        return done.task;
    };
    return true;
}

#pragma once
#include <filesystem>

// What the JSON files must hold whose paths begin in a certain way:  {"events/", &ReadsAs<EventEntry>}
struct ContentRule {
    const char* pathStart;
    void (*check)(const Json& json);  // throws DataError
    const char* pathEnd = "";
};
template<class T> void ReadsAs(const Json& json) {
    T record{};
    FromJson(json, record, {.unknown = [](const std::string& path) { throw DataError("there is no member " + path); }});
}

// The files of the content folder in memory, by their paths below it.  A file that is broken is logged with its place
// and left out; the others are served as usual.
class ServerContent {
public:
    struct File {
        std::string bytes;
        Json json;  // of a ".json" file
    };

    ServerContent(std::filesystem::path folder, std::vector<ContentRule> rules);
    void Refresh();  // reads what has changed on the disk

    const File* Find(const std::string& path) const;
    std::vector<std::string> List(const std::string& pathStart) const;  // sorted
    std::vector<std::string> Complaints() const;                        // one line for each broken file

    // Every file of a folder, with a text that changes when the file does.
    static std::map<std::string, std::string> Stamps(const std::filesystem::path& folder);
    static std::string StampOf(const std::filesystem::path& file);

private:
    struct Entry {
        std::string stamp;
        std::expected<File, std::string> file;
    };
    std::expected<File, std::string> Read(const std::string& path) const;

    const std::filesystem::path folder;
    const std::vector<ContentRule> rules;
    std::map<std::string, Entry> entries;
};

#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

// Something constant that is made of files, once for all games of a program: again only when one of them reads
// differently.  Belongs to the main thread.
template<class T> class MadeOfFiles {
public:
    using ReadFile = std::function<std::optional<std::string>(const std::string& name)>;

    // `make` reads through its parameter, and returns a shared pointer to a T.
    template<class Make> std::shared_ptr<const T> Get(const ReadFile& readFile, Make make) {
        auto isUnchanged = [&](const auto& file) { return readFile(file.first) == file.second; };
        if (made && std::ranges::all_of(files, isUnchanged)) return made;
        made = nullptr;  // it stays so when `make` throws
        files.clear();
        return made = make([&](const std::string& name) { return files[name] = readFile(name); });
    }

private:
    std::shared_ptr<const T> made;
    std::map<std::string, std::optional<std::string>> files;
};

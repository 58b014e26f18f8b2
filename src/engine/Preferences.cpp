/*
 * Keeps settings as one JSON object in memory and on disk. The constructor loads the file; reads
 * and changes then touch `values` alone, and `isChanged` tells Flush whether there is anything to
 * write. An empty `file` marks a store that lives in memory only, by request or because the disk
 * could not be read, and Flush then returns true without writing.
 */
#include "Preferences.h"

#include <cstdio>
#include <cstring>
#include <unistd.h>

namespace fs = std::filesystem;

static std::optional<Json> ParsePreferences(const std::string& text) {
    try {
        // Valid JSON that is no object, such as a list, counts as damaged too, since the lookups
        // need keys.
        if (Json read = ParseJson(text); read.is_object()) return read;
    } catch (const DataError&) {}
    return std::nullopt;
}

static std::expected<std::string, std::errc> ReadPreferencesFile(const fs::path& file) {
    std::unique_ptr<std::FILE, int (*)(std::FILE*)> stream(std::fopen(file.c_str(), "rb"), &std::fclose);
    std::string text;
    char buffer[4096];
    // A directory can be opened and fail only at this read, so the error is asked for after the
    // loop.
    while (std::size_t count = stream ? std::fread(buffer, 1, sizeof buffer, stream.get()) : 0)
        text.append(buffer, count);
    if (!stream || std::ferror(stream.get())) return std::unexpected(std::errc(errno));
    return text;
}

// Under a name that no earlier damaged file has.
static bool SetAside(const fs::path& file) {
    std::error_code error;
    std::string aside = file.string() + ".broken";
    for (int number = 2; fs::exists(aside, error); ++number) aside = fmt::format("{}.broken{}", file.string(), number);
    fs::rename(file, aside, error);
    if (!error) Log(LogLevel::Error, fmt::format("{} cannot be read: kept as {}", file.string(), aside));
    return !error;
}

Preferences::Preferences(fs::path path) : file(std::move(path)) {
    auto text = ReadPreferencesFile(file);
    if (!text && text.error() == std::errc::no_such_file_or_directory) return;
    // A damaged text, or a directory in its place, is moved away, and `file` stays set so that
    // Flush writes a new one. After other read errors, such as a refused permission, the old file
    // may still be good.
    const bool isDeviceError = !text && text.error() != std::errc::is_a_directory;
    if (auto read = text ? ParsePreferences(*text) : std::nullopt) {
        values = std::move(*read);
    } else if (isDeviceError || !SetAside(file)) {
        Log(LogLevel::Error, file.string() + " cannot be read: it is left alone, and changes last for this run only");
        file.clear();
    }
}

std::int64_t Preferences::GetInt(const std::string& key, std::int64_t otherwise) const {
    auto found = values.find(key);
    return found != values.end() && found->is_number() ? found->get<std::int64_t>() : otherwise;
}

float Preferences::GetFloat(const std::string& key, float otherwise) const {
    auto found = values.find(key);
    return found != values.end() && found->is_number() ? found->get<float>() : otherwise;
}

std::string Preferences::GetString(const std::string& key, const std::string& otherwise) const {
    auto found = values.find(key);
    return found != values.end() && found->is_string() ? found->get<std::string>() : otherwise;
}

void Preferences::Set(const std::string& key, Json value) {
    // A new key starts as null, so its first number or text counts as a change; the same value
    // again does not.
    Json& place = values[key];
    isChanged |= place != value;
    place = std::move(value);
}

void Preferences::Delete(const std::string& key) { isChanged |= values.erase(key) > 0; }

void Preferences::DeleteAll() {
    isChanged |= !values.empty();
    values = Json::object();
}

bool Preferences::Flush() {
    if (!isChanged || file.empty()) return true;
    // The new file takes the old one's place only after fsync and fclose have succeeded, so a
    // failure before that leaves the old one whole.
    fs::path fresh = file;
    fresh += ".new";
    std::error_code error;
    fs::create_directories(file.parent_path(), error);
    std::string text = PrintJson(values);
    std::FILE* stream = std::fopen(fresh.c_str(), "wb");
    bool isWritten = stream && std::fwrite(text.data(), 1, text.size(), stream) == text.size()
                     && std::fflush(stream) == 0 && fsync(fileno(stream)) == 0;
    if (stream) isWritten &= std::fclose(stream) == 0;
    if (isWritten) fs::rename(fresh, file, error);
    if (!isWritten || error) {
        Log(LogLevel::Error, fmt::format("{} cannot be written: {}", file.string(), std::strerror(errno)));
        return false;
    }
    // Not reached after a failure, so the next Flush tries again.
    isChanged = false;
    return true;
}

#include "Preferences.h"

#include <cstdio>
#include <cstring>
#include <fstream>
#include <unistd.h>

namespace fs = std::filesystem;

Preferences::Preferences(fs::path file) : file(std::move(file)) {
    std::ifstream stream(this->file, std::ios::binary);
    if (!stream) return;
    Json read = Json::parse(stream, nullptr, false);
    if (read.is_object()) {
        values = std::move(read);
        return;
    }
    stream.close();
    fs::path aside = this->file;
    aside += ".broken";
    std::error_code error;
    fs::rename(this->file, aside, error);
    Log(LogLevel::Error, fmt::format("{} cannot be read: kept as {}", this->file.string(), aside.string()));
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
    fs::path fresh = file;
    fresh += ".new";
    std::error_code error;
    fs::create_directories(file.parent_path(), error);
    std::string text = values.dump();
    std::FILE* stream = std::fopen(fresh.c_str(), "wb");
    bool isWritten = stream && std::fwrite(text.data(), 1, text.size(), stream) == text.size()
                     && std::fflush(stream) == 0 && fsync(fileno(stream)) == 0;
    if (stream) isWritten &= std::fclose(stream) == 0;
    if (isWritten) fs::rename(fresh, file, error);
    if (!isWritten || error) {
        Log(LogLevel::Error, fmt::format("{} cannot be written: {}", file.string(), std::strerror(errno)));
        return false;
    }
    isChanged = false;
    return true;
}

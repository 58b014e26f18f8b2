#pragma once
// Small values that the device keeps: written by Flush as a whole, so that a file is never half a file.  One that
// cannot be read is set aside and not overwritten.
#include <filesystem>

class Preferences {
public:
    explicit Preferences(std::filesystem::path file);  // empty: kept in memory only
    ~Preferences() { Flush(); }

    std::int64_t GetInt(const std::string& key, std::int64_t otherwise = 0) const;
    float GetFloat(const std::string& key, float otherwise = 0) const;
    std::string GetString(const std::string& key, const std::string& otherwise = "") const;
    void Set(const std::string& key, Json value);  // a number or a text
    void Delete(const std::string& key);
    void DeleteAll();
    bool Flush();  // false: the disk refused, and says why in the log

private:
    std::filesystem::path file;
    Json values = Json::object();
    bool isChanged = false;
};

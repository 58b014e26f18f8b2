#pragma once
class Resources;

// Fills a record of settings from the shipped file "data/<resource>.json", then from the environment, where the field
// StoreVendor is called BREVLIN_STORE_VENDOR.  A build for players takes only the variables of AppSettings.  What can't
// be read is logged and keeps its default; a misspelt GameManagerEnvironment throws DataError.
void ReadSettings(const Resources& resources, const std::string& resource, void* record, const FieldType& type);

template<class T> T ReadSettings(const Resources& resources, const std::string& resource) {
    T record;
    ReadSettings(resources, resource, &record, fieldType<T>);
    return record;
}

// How this program runs on this device.
struct AppSettings {
    std::string dataFolder;              // of all that the game keeps; empty: the user's own
    std::string passPhrase;              // of encrypted files; empty: one that this device draws at the first start
    LogLevel logLevel = LogLevel::Warn;  // the least that the console prints

    void Describe(Fields& fields) {
        fields("dataFolder", dataFolder);
        fields("passPhrase", passPhrase).Secret();
        fields("logLevel", logLevel);
    }
    std::string DataFolder() const;  // absolute, and the same however the setting spells it
    std::string PassPhrase() const;  // throws when it can't be read: going on would lose what it protects
};

/*
 * Finds themes by id and assets by key with linear searches, and names the fields of the config
 * data. Both searches return a pointer into the config's own vectors, so it holds only while those
 * stay unchanged. Of duplicates the first wins.
 */
#include "ThemeConfig.h"

const std::string* Theme::Find(const std::string& key) const {
    auto found = std::ranges::find(assets, key, &ThemeAsset::key);
    return found == assets.end() ? nullptr : &found->value;
}

const Theme* ThemeConfig::GetTheme(const std::string& id) const {
    auto found = std::ranges::find(themes, id, &Theme::id);
    return found == themes.end() ? nullptr : &*found;
}

void ThemeAsset::Describe(Fields& fields) {
    fields("key", key).Required();
    fields("value", value).Required();
}

void Theme::Describe(Fields& fields) {
    fields("id", id).Required();
    fields("priority", priority);
    fields("assets", assets);
}

void ThemeConfig::Describe(Fields& fields) {
    fields("defaultTheme", defaultTheme).Required();
    fields("themes", themes).Required();
}

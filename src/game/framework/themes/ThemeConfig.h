#pragma once
#include "base/Base.h"

// data/MetaGameConfigs/ThemesConfig.json: what the home screen wears, by key.  A key that a theme lacks has the value
// of the default theme.
struct ThemeAsset {
    std::string key;
    std::string value;  // a picture's name, or "true" and "false"
    void Describe(Fields& fields);
};

struct Theme {
    std::string id;
    int priority = 0;  // of all themes that features have set, the highest is worn
    std::vector<ThemeAsset> assets;

    const std::string* Find(const std::string& key) const;
    void Describe(Fields& fields);
};

struct ThemeConfig {
    std::string defaultTheme;
    std::vector<Theme> themes;

    const Theme* GetTheme(const std::string& id) const;
    void Describe(Fields& fields);
};

#pragma once
#include "ThemeConfig.h"

class ThemeTransition;

// Which theme the game wears.  Features set and unset themes by id, and the one with the highest priority wins.  Its id
// changes at once; OnThemeChanged comes when a curtain hides the screen, or right away where there is none.
class ThemeManager : public Tracked {
public:
    explicit ThemeManager(const ThemeConfig& config) : config(config), theme(config.GetTheme(config.defaultTheme)) {}

    std::string GetThemeId() const { return theme ? theme->id : ""; }
    const std::string* GetThemeAsset(const std::string& key) const;  // null: neither this nor the default theme has it
    bool HasThemeSet(const std::string& id) const;
    const ThemeConfig& Config() const { return config; }

    void SetTheme(const std::string& id);  // an unknown one changes nothing
    void UnsetTheme(const std::string& id);

    Event<> OnThemeChangingStarted, OnThemeChanged;
    std::function<bool()> hasCurrentSeason = [] { return false; };  // some of a theme's objects give way to its own
    bool IsCurtainMoving() const;

    void RegisterTransition(Ref<ThemeTransition> transition) { transitions.push_back(std::move(transition)); }

private:
    void ValidateThemes();
    void ReportChange(const std::string& previous);
    Ref<ThemeTransition> TransitionOf(const std::string& id) const;

    const ThemeConfig& config;
    std::vector<const Theme*> explicitThemes;  // in the order of setting
    const Theme* theme;
    std::vector<Ref<ThemeTransition>> transitions;
};

/*
 * Keeps the set of themes that were asked for and derives the worn one from it. Setting and
 * unsetting both end in ValidateThemes, which picks the theme anew and compares ids. Only a
 * different id leads to ReportChange, which either hands the final event to a curtain or raises it
 * directly.
 */
#include "ThemeManager.h"

#include "ThemeTransition.h"

const std::string* ThemeManager::GetThemeAsset(const std::string& key) const {
    const std::string* own = theme ? theme->Find(key) : nullptr;
    const Theme* standard = config.GetTheme(config.defaultTheme);
    // The worn theme's own value wins. Without a default theme the result is own, even when that
    // is null.
    return own || !standard ? own : standard->Find(key);
}

bool ThemeManager::HasThemeSet(const std::string& id) const {
    return std::ranges::find(explicitThemes, id, &Theme::id) != explicitThemes.end();
}

void ThemeManager::SetTheme(const std::string& id) {
    const Theme* added = config.GetTheme(id);
    if (!added || HasThemeSet(id)) return;
    explicitThemes.push_back(added);
    ValidateThemes();
}

void ThemeManager::UnsetTheme(const std::string& id) {
    if (std::erase_if(explicitThemes, [&id](const Theme* set) { return set->id == id; })) ValidateThemes();
}

void ThemeManager::ValidateThemes() {
    const std::string previous = GetThemeId();
    // With priorities 5, 9 and 9 the second entry is worn.
    auto highest = std::ranges::max_element(explicitThemes, {}, &Theme::priority);  // of equals the one set first
    theme = highest == explicitThemes.end() ? config.GetTheme(config.defaultTheme) : *highest;
    if (GetThemeId() != previous) ReportChange(previous);
}

void ThemeManager::ReportChange(const std::string& previous) {
    OnThemeChangingStarted.Raise();
    Ref<ThemeTransition> in = TransitionOf(GetThemeId()), out = TransitionOf(previous);
    // The leaving theme's curtain is taken if it overrides or if the new theme has none.
    Ref<ThemeTransition> curtain = out && (!in || out->OutOverridesIn) ? out : in;
    if (!curtain) return OnThemeChanged.Raise();
    // The curtain may run this later, so it checks that the manager still exists.
    curtain->ChangeTheme([self = Ref(this)] {
        if (self) self->OnThemeChanged.Raise();
    });
}

bool ThemeManager::IsCurtainMoving() const {
    return std::ranges::any_of(transitions, [](auto& curtain) { return curtain && curtain->IsMoving(); });
}

Ref<ThemeTransition> ThemeManager::TransitionOf(const std::string& id) const {
    for (const Ref<ThemeTransition>& transition : transitions)
        if (transition && transition->IsActive() && transition->themeId == id) return transition;
    return {};
}

/*
 * Keeps one current language and the text and time tables loaded for it. The constructor picks a
 * language from the device's locales, and a stored or newly set code can replace it later. Either
 * way Refresh reloads both tables before listeners hear of the change.
 */
#include "LocalisationManager.h"

LocalisationManager::LocalisationManager(const Resources& resources, const std::vector<std::string>& deviceLocales)
    : LanguagesProvider(resources, deviceLocales),
      resources(resources),
      currentLanguage(&LanguagesProvider.GetRecommendedLanguage(deviceLocales)) {
    Refresh();
}

void LocalisationManager::TakeStoredChoice(DataStoreManager& stores) {
    SetCurrentLanguage(stores.RegisterPlayerStorage<LanguageDataStore>()->Language);
}

bool LocalisationManager::SetCurrentLanguage(const std::string& code) {
    auto* language = LanguagesProvider.GetLanguageWithCode(code);
    // The null check comes first, so an unknown code leaves the current language as it was.
    // Setting the same language again reloads nothing and raises nothing, yet still returns true.
    if (language && std::exchange(currentLanguage, language) != language) {
        Refresh();
        LocaleChanged.Raise();
    }
    return language;
}

void LocalisationManager::Refresh() {
    TextLocalisationManager.LoadAssets(resources, *currentLanguage, LanguagesProvider.BaseLanguage());
    TimeLocalisationManager.LoadAssets(resources, *currentLanguage);
}

std::string LocalisationManager::FormatDoubleToString(double number) const {
    static constexpr std::pair<double, const char*> abbreviations[] = {{1e9, "number.abbreviations.billions"},
                                                                       {1e6, "number.abbreviations.millions"},
                                                                       {1e3, "number.abbreviations.thousands"}};
    // The largest unit must come first: 2,500,000 stops at 1e6 and is written as 2.5 without
    // decimals, while 1e3 would match it too.
    for (auto [unit, key] : abbreviations)
        if (Abbreviate && number >= unit)
            return TextLocalisationManager.LookupString(key,
                                                        {FormatNumber(number / unit, 0, currentLanguage->numbers)});
    return FormatNumber(number, 0, currentLanguage->numbers);
}

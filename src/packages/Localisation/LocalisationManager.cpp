#include "LocalisationManager.h"

LocalisationManager::LocalisationManager(const Resources& resources, const std::vector<std::string>& deviceLocales,
                                         DataStoreManager* stores)
    : LanguagesProvider(resources),
      resources(resources) {
    std::string chosen = stores ? stores->RegisterPlayerStorage<LanguageDataStore>()->Language : "";
    currentLanguage = LanguagesProvider.GetLanguageWithCode(chosen);
    if (!currentLanguage) currentLanguage = &LanguagesProvider.GetRecommendedLanguage(deviceLocales);
    Refresh();
}

bool LocalisationManager::SetCurrentLanguage(const std::string& code) {
    auto* language = LanguagesProvider.GetLanguageWithCode(code);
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
    return FormatNumber(number, 0, currentLanguage->numbers);
}

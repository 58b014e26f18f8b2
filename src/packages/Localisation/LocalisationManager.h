#pragma once
#include "TextLocalisationManager.h"
#include "TimeLocalisationManager.h"
#include "packages/Datastores/DataStoreManager.h"
#include "packages/services/ServiceManager.h"

struct LanguageDataStore : DataStoreBase {  // the language that a player has chosen once
    static constexpr auto fullName = "Vantrel.Core.Localisation.LocalisationManager.LanguageDataStore";
    std::string Language;
    void Describe(Fields& fields) override { fields("Language", Language); }
};

// The player's language, and what is written in it.  Screens ask for words by LocalisationUtils, which knows more
// places to look.
class LocalisationManager : public IService {
public:
    // Begins with the language that the device prefers.
    LocalisationManager(const Resources& resources, const std::vector<std::string>& deviceLocales);
    void TakeStoredChoice(DataStoreManager& stores);  // if there is one

    const LanguageDefinition& CurrentLanguage() const { return *currentLanguage; }
    bool SetCurrentLanguage(const std::string& code);  // until the game ends; false: there is no such language
    Event<> LocaleChanged;

    const BuiltInLanguagesProvider LanguagesProvider;
    ::TextLocalisationManager TextLocalisationManager;
    ::TimeLocalisationManager TimeLocalisationManager;
    std::string FormatDoubleToString(double number) const;  // "12,450"
    bool Abbreviate = false;                                // "12K"

private:
    void Refresh();
    const Resources& resources;
    const LanguageDefinition* currentLanguage;
};

/*
 * Fills the error screen's texts in two layers: English ones that need no service, then
 * translations laid over them if a LocalisationManager exists. A key without a translation leaves
 * the English standing, so the screen can be read in either case.
 */
#include "LaunchError.h"

#include "game/framework/text/LocalisationUtils.h"
#include "packages/Localisation/LocalisationManager.h"

// The match is exact once underscores are hyphens: "pt_BR" becomes "pt-BR" and gives "?l=pt",
// while "ja" is not listed and gives an empty suffix, which leaves the address as it is.
static std::string SupportLanguageSuffix(std::string languageCode) {
    static const std::map<std::string, std::string> languages = {{"de", "de"},     {"en", "en"},    {"es", "es"},
                                                                 {"es-419", "es"}, {"es-MX", "es"}, {"fr", "fr"},
                                                                 {"it", "it"},     {"pt", "pt"},    {"pt-BR", "pt"}};
    std::ranges::replace(languageCode, '_', '-');
    auto found = languages.find(languageCode);
    return found == languages.end() ? "" : "?l=" + found->second;
}

// Leaves the English text where the tables have none.
static void Localise(std::string& text, const std::string& key, int code) {
    std::string found = LocalisationUtils::GetLocalisedTextWithSingleParamFromKey(key, std::to_string(code));
    if (!found.empty() && found != key) text = found;
}

LaunchError::LaunchError(int code, const std::string& version, const std::string& playerId, std::string supportURL,
                         bool isDiskFull)
    : message(fmt::format("Something has gone wrong. Please try again. If this persists, please contact Player Support "
                          "and mention error code {}. (Tap to copy error code)",
                          code)),
      copyString(
          fmt::format("Error Code: {} Version: {} User ID: {}", code, version, playerId.empty() ? "None" : playerId)),
      supportURL(std::move(supportURL)) {
    Ref<LocalisationManager> localisation = ServiceManager::Get<LocalisationManager>();
    if (!localisation) return;
    message = "Sorry. " + message;
    Localise(message, "Info[LoadingScreenError]", code);
    if (isDiskFull) {  // which need not be the reason
        std::string advice = "Your device is full.";
        Localise(advice, "Info[DLCErrorLowStorage]", code);
        // The advice goes in front only after the message was localised, since Localise replaces
        // the whole text and would drop it.
        message = advice + "\n\n" + message;
    }
    Localise(contactSupport, "Prompt[Settings_Support]", code);
    Localise(closeGame, "Prompt[CloseGame]", code);
    Localise(title, "Heading[LoadingScreenError]", code);
    // The parameter of the same name was moved from above, so `this->` is needed to reach the
    // member.
    this->supportURL += SupportLanguageSuffix(localisation->CurrentLanguage().LanguageCode);
}

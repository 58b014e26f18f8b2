/*
 * Keeps one merged dictionary of the texts of all installed packs and answers lookups from it.
 * CompleteInitialisation has to run first, because lookups and loading go through the localisation
 * manager that it stores. From then on packs come and go through the callbacks of one standing
 * download request, while a change of language rebuilds the dictionary from the list of packs.
 * Whatever changes the dictionary also raises the engine's words.version.
 */
#include "AdditionalLocalisationManager.h"

#include "OTAContentManager.h"
#include "engine/Engine.h"
#include "packages/Localisation/LocalisationManager.h"

void AdditionalLocalisationManager::CompleteInitialisation(OTAContentManager& otaContentManager,
                                                           LocalisationManager& manager) {
    // Has to be set before the request below: RequestDownload can call back at once for a pack
    // that is already installed, and loading its texts needs the current language.
    localisationManager = &manager;
    manager.LocaleChanged.Add(this, &AdditionalLocalisationManager::OnLocaleChanged);
    otaContentManager.RequestDownload(
        {.name = "loca-zip",
         .installationCallback = [this](const std::string&, const std::string& folder) { OnLocOTAAdded(folder); },
         .removalCallback = [this](const std::string&, const std::string& folder) { OnLocRemoved(folder); }});
}

std::optional<std::string> AdditionalLocalisationManager::TryLookupString(const std::string& key,
                                                                          const TextParameters& parameters) {
    // Nothing means that no pack has the key.
    if (!localisationStrings.contains(key)) return std::nullopt;
    return localisationManager->TextLocalisationManager.FormatFromDictionary(localisationStrings, key, parameters);
}

// ---- Packs that come and go ----

void AdditionalLocalisationManager::OnLocOTAAdded(const std::string& folder) {
    AddTextsOf(packs.emplace_back(folder));
    ++Engine::Current().words.version;
}

void AdditionalLocalisationManager::OnLocRemoved(const std::string& folder) {
    auto pack = std::ranges::find(packs, folder, &Pack::folder);
    // A folder that was never added changes nothing, so the version stays as it is.
    if (pack == packs.end()) return;
    for (const auto& [key, text] : pack->texts) localisationStrings.erase(key);
    packs.erase(pack);
    ++Engine::Current().words.version;
}

void AdditionalLocalisationManager::OnLocaleChanged() {
    // The old texts have to go first, since emplace in AddTextsOf never overwrites and would keep
    // the former language.
    localisationStrings.clear();
    for (Pack& pack : packs) AddTextsOf(pack);
    ++Engine::Current().words.version;
}

void AdditionalLocalisationManager::AddTextsOf(Pack& pack) {
    pack.texts = LoadTexts(pack.folder);
    for (const auto& [key, text] : pack.texts)
        if (!localisationStrings.emplace(key, text).second)
            Log(LogLevel::Error, fmt::format("[AdditionalLocalisationManager] {} is already present int the "
                                             "dictionary! Detected duplicate while processing {}",
                                             key, pack.folder));
}

TextTable AdditionalLocalisationManager::LoadTexts(const std::string& folder) const {
    const std::string file = "mtf_" + localisationManager->CurrentLanguage().LanguageCode;
    const Resources pack(folder);
    if (!pack.Find(file, ".json"))
        Log(LogLevel::Warn, fmt::format("[AdditionalLocalisationManager] {}/{}.json does not exist", folder, file));
    return LanguageDefinition::LoadStrings(pack, file);
}

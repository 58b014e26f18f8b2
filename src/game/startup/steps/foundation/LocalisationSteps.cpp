/*
 * Makes the localisation manager, connects the engine's texts and words to it and keeps them in
 * step with the language. The launcher can ask for the texts early; the regular step then makes
 * the manager only if there is none yet. The stored choice of language is taken over separately,
 * as it needs both file systems.
 */
#include "LocalisationSteps.h"

#include "game/framework/text/LocalisationUtils.h"
#include "game/startup/routine/Startup.h"
#include "packages/Localisation/LocalisationManager.h"

static void ShowCurrentLanguage() {
    Engine& engine = Engine::Current();
    engine.texts.SetLanguage(ServiceManager::Get<LocalisationManager>()->CurrentLanguage().LanguageCode);
    ++engine.words.version;
}

static void MakeLocalisationManager(Startup& startup) {
    Engine& engine = Engine::Current();
    auto& manager = startup.MakeService<LocalisationManager>(engine.resources, engine.locales);
    engine.words.find = LocalisationUtils::GetLocalisedTextFromKey;
    manager.LocaleChanged.Add(&startup, [] { ShowCurrentLanguage(); });
    // The handler above hears only of later changes, so the first language is shown by hand.
    ShowCurrentLanguage();
}

void LoadTextsForLauncher(Startup& startup) {
    try {
        MakeLocalisationManager(startup);
    } catch (const std::exception&) {}  // its step tries again, and fails with its code
}

STARTUP_STEP(CreateLocalisationManager) {
    if (!ServiceManager::Get<LocalisationManager>()) MakeLocalisationManager(startup);
}

STARTUP_STEP(TakeStoredLanguage) {
    DataStoreManager stores(startup.Get<UnencryptedFileSystem>(), startup.Get<EncryptedFileSystem>());
    ServiceManager::Get<LocalisationManager>()->TakeStoredChoice(stores);
}

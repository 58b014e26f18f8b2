/*
 * Adds rows to a debug menu for the frame rate, asset and cache clean-up, the language and a test
 * of text encoding. Adding a row does little by itself: the work is done later in callbacks, which
 * mostly look up their services at the moment of use. A language button sets the language, starts
 * a fetch of the content in that language without waiting for it, and then calls the caller's
 * hook. The text test computes its report anew whenever the field changes.
 */
#include "AppCheats.h"

#include "game/framework/Refs.h"
#include "game/framework/application/ApplicationSettings.h"
#include "game/framework/quality/CachedAssetCleanupController.h"
#include "game/framework/quality/FPSUtils.h"
#include "packages/AssetBundles/AssetManager.h"
#include "packages/ContentEngineService/ContentEngineService.h"
#include "packages/DebugMenuSystem/DebugRows.h"
#include "packages/EventService/EventService.h"
#include "packages/Localisation/LocalisationManager.h"
#include "packages/gamemanager/GameManagerService.h"

#include <unicode/brkiter.h>

void AddFpsToggle(DebugRows& rows) {
    // The callback ignores the toggle's new state and just flips the counter, so showFPS has to
    // match the counter when the row is built.
    rows.AddToggle("Display FPS", Project().ApplicationSettings->showFPS,
                   [](bool) { Project().FPSUtils->ToggleFPSCounter(); });
}

void AddUnloadAssetsButton(DebugRows& rows) {
    rows.AddButton("Kavon Unload Unused Assets", [] { Project().AssetManager->UnloadUnusedAssets(); });
}

void AddClearCacheButton(DebugRows& rows) {
    rows.AddButton("Clear Cache + unload", [] {
        Project().CachedAssetCleanupController->DoFullCleanPlusUnload(/*isForSceneTransition=*/false);
    });
}

// ---- Languages ----

static std::string NameOfLanguage(const LanguageDefinition& language) {
    // The keys mix hyphens and underscores, as in "es-419" and "pt_BR". The lookup compares the
    // exact text, so a new key must be spelt just like its LanguageCode.
    static const std::map<std::string, std::string> names = {{"ar", "Arabic"},
                                                             {"de", "German"},
                                                             {"en", "English"},
                                                             {"es", "Spanish"},
                                                             {"es-419", "LatinAmericanSpanish"},
                                                             {"fr", "French"},
                                                             {"it", "Italian"},
                                                             {"ja", "Japanese"},
                                                             {"ko", "Korean"},
                                                             {"pt_BR", "PortugueseBrazilian"},
                                                             {"ru", "Russian"},
                                                             {"zh_Hans", "ChineseSimplified"},
                                                             {"zh_Hant", "ChineseTraditional"}};
    // A code that is not listed serves as its own name: "fr" gives "French", while "nl" gives
    // "nl".
    auto found = names.find(language.LanguageCode);
    return found == names.end() ? language.LanguageCode : found->second;
}

std::string CurrentLanguageName() {
    return NameOfLanguage(ServiceManager::Get<LocalisationManager>()->CurrentLanguage());
}

// The server sends the words of events in one language.
static Task<> FetchEventsIn(std::string language) {
    // This stays changed after the fetch; nothing here puts the former language back.
    ServiceManager::Get<GameManagerService>()->config.DefaultLanguage = std::move(language);
    co_await ServiceManager::Get<ContentEngineService>()->FetchNow();
    // The event service is looked up only after the wait, so one that went away during the fetch
    // is not touched. Without one the refresh is skipped.
    if (Ref<EventService> events = Project().EventService) events->RefreshEventsFromContentEngine();
}

void AddLanguageButtons(DebugRows& rows, std::function<void()> onChanged) {
    auto localisation = ServiceManager::Get<LocalisationManager>();
    rows.BeginGrid();
    for (const LanguageDefinition& language : localisation->LanguagesProvider.AllLanguages())
        rows.AddButton(NameOfLanguage(language), [=] {
            // The capture by value copies the whole language, so the button does not depend on the
            // provider's list later.
            localisation->SetCurrentLanguage(language.LanguageCode);
            (void)FetchEventsIn(language.ServerCode());
            // Runs without waiting for the fetch, so event texts may still be the former ones when
            // the caller redraws.
            if (onChanged) onChanged();
        });
}

// ---- Text input ----

// What a reader takes for one character counts once: a letter with its accents, a family of emoji.
static int CountTextElements(const std::string& text) {
    UErrorCode status = U_ZERO_ERROR;
    std::unique_ptr<icu::BreakIterator> breaks(icu::BreakIterator::createCharacterInstance("en", status));
    if (U_FAILURE(status)) throw std::runtime_error(u_errorName(status));
    auto unicode = icu::UnicodeString::fromUTF8(text);
    // The iterator keeps a reference to this string, so it must be a named variable that outlives
    // the loop, not a temporary.
    breaks->setText(unicode);
    // The start of the text is not counted, only each boundary after it: "ab" has boundaries at 1
    // and 2, which makes 2, and an empty text makes 0.
    int count = 0;
    while (breaks->next() != icu::BreakIterator::DONE) ++count;
    return count;
}

static std::string TextInputReport(const std::string& text) {
    std::vector<unsigned> utf32Bytes;
    for (std::string_view rest = text; !rest.empty();) {
        char32_t codePoint = TakeCodePoint(rest);
        // Lowest byte first, four for each code point: U+1F600 becomes 00-F6-01-00.
        for (int shift : {0, 8, 16, 24}) utf32Bytes.push_back(codePoint >> shift & 0xFF);
    }
    // The two lengths differ on purpose: an "e" followed by the combining accent U+0301 has length
    // 2 but human length 1, and its bytes read 65-00-00-00-01-03-00-00.
    return fmt::format("Length = {} -- Human Length: {}\n{:02X}", Utf16Length(text), CountTextElements(text),
                       fmt::join(utf32Bytes, "-"));
}

void AddTextInputTest(DebugRows& rows) {
    auto field = rows.AddTextField("Type or paste a text");
    rows.AddToggle("Allow emojis", field->entry->AllowEmojis, [=](bool isOn) { field->entry->AllowEmojis = isOn; });
    auto report = rows.AddLabel(TextInputReport(""));
    field->onChanged = [=](std::string text) { report->text = TextInputReport(text); };
}

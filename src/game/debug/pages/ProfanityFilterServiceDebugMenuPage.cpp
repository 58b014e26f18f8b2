/*
 * Runs a typed or pasted text through the word filter and shows the masked text, two verdicts and
 * the time. The text field and the Paste button both lead to Check, which writes result, and the
 * live label reads it from there. Fetch writes its progress and its errors to the same string. A
 * new mode or word list does not run Check again, so the old answer stays until a text is checked
 * anew.
 */
#include "engine/Engine.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/gamemanager/GameManagerService.h"
#include "packages/profanityfilterservice/ProfanityFilterService.h"

// Shows what the word filter makes of a text, and how long that takes.
class ProfanityFilterServiceDebugMenuPage : public DebugMenuPage {
    void OnPageOpened() override {
        filter = ServiceManager::Get<ProfanityFilterService>();
        // Returns before any control is added, so the handlers below can use filter without a test
        // of their own.
        if (!filter) return void(AddLabel("There is no word filter."));
        AddToggle("Chat (else names)", isChat, [this](bool isOn) { isChat = isOn; });
        // The filter holds this setting itself, whereas isChat belongs to the page and is only
        // passed along with each check.
        AddToggle("Within longer words", filter->IsCheckAggressive(),
                  [this](bool isOn) { isOn ? filter->EnableAggressiveCheck() : filter->DisableAggressiveCheck(); });
        auto input = AddTextField("A text", [this](const std::string& text) { Check(text); });
        AddButton("Paste", [=, this] {
            input->entry->SetText(Engine::Current().device.Clipboard());
            Check(input->entry->text);
        });
        AddLiveLabel([this] { return result; });

        AddHeading("Word lists");
        AddButton("Those of the server", [this] { (void)Fetch(); });
        AddButton("Those of the game", [this] { (void)filter->ResetSourcesAsync(); });
    }

    using Clock = std::chrono::steady_clock;
    static double MillisecondsSince(Clock::time_point start) {
        return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
    }

    void Check(const std::string& text) {
        const FilterMode mode = isChat ? FilterMode::Chat : FilterMode::Regular;
        const auto start = Clock::now();
        const std::string masked = filter->ReplaceAll(mode, text);
        // Taken before Contains and ContainsPhoneNumbers run, so the time shown is that of
        // ReplaceAll alone.
        const double time = MillisecondsSince(start);
        result = fmt::format("{}\nBad words: {}. Phone numbers: {}. {:.2f} ms", masked, filter->Contains(mode, text),
                             filter->ContainsPhoneNumbers(text), time);
    }

    Task<> Fetch() {
        result = "Updating...";
        const auto start = Clock::now();
        auto words = co_await ServiceManager::Get<GameManagerService>()->ModerationService.GetBannedWordsAsync();
        const double requestTime = MillisecondsSince(start);
        // On an error the message takes the place of the progress text, and the filter keeps its
        // present sources.
        if (words.WasError) co_return void(result = words.ErrorMessage);
        // A second start, so that the wait for the server and the filter's own work are told
        // apart.
        const auto updateStart = Clock::now();
        co_await filter->UpdateSourcesAsync(std::move(words.data));
        result =
            fmt::format("Request : {:.0f};\nUpdate Sources : {:.0f} ms", requestTime, MillisecondsSince(updateStart));
    }

    Ref<ProfanityFilterService> filter;
    bool isChat = true;
    std::string result = "Type a text.";
};
DEBUG_PAGE(ProfanityFilterServiceDebugMenuPage);

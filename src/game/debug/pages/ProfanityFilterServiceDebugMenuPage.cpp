#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/gamemanager/GameManagerService.h"
#include "packages/profanityfilterservice/ProfanityFilterService.h"

// Shows what the word filter makes of a text, and how long that takes.
class ProfanityFilterServiceDebugMenuPage : public DebugMenuPage {
    void OnPageOpened() override {
        filter = ServiceManager::Get<ProfanityFilterService>();
        if (!filter) return void(AddLabel("There is no word filter."));
        AddToggle("Chat (else names)", isChat, [this](bool isOn) { isChat = isOn; });
        AddToggle("Within longer words", false,
                  [this](bool isOn) { isOn ? filter->EnableAggressiveCheck() : filter->DisableAggressiveCheck(); });
        AddTextField("A text", [this](const std::string& text) { Check(text); });
        AddLiveLabel([this] { return result; });

        AddHeading("Word lists");
        AddButton("Those of the server", [this] { (void)Fetch(); });
        AddButton("Those of the game", [this] { (void)filter->ResetSourcesAsync(); });
    }

    void Check(const std::string& text) {
        const FilterMode mode = isChat ? FilterMode::Chat : FilterMode::Regular;
        const auto start = std::chrono::steady_clock::now();
        const std::string masked = filter->ReplaceAll(mode, text);
        const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
        result = fmt::format("{}\nBad words: {}. Phone numbers: {}. {:.2f} ms", masked, filter->Contains(mode, text),
                             filter->ContainsPhoneNumbers(text), time.count());
    }

    Task<> Fetch() {
        auto words = co_await ServiceManager::Get<GameManagerService>()->ModerationService.GetBannedWordsAsync();
        result = words.WasError ? words.ErrorMessage : fmt::format("{} lists", words.data.size());
        if (!words.WasError) co_await filter->UpdateSourcesAsync(std::move(words.data));
    }

    Ref<ProfanityFilterService> filter;
    bool isChat = true;
    std::string result = "Type a text.";
};
DEBUG_PAGE(ProfanityFilterServiceDebugMenuPage);

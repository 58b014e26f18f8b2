/*
 * Answers a level's questions about lives, events, side maps, mini-games, rewards, ads and the
 * shop with fixed values or with public fields that a test may set. Many of the fakes write into
 * one Diary that they hold by reference, so the order of calls across features can be compared as
 * a single text, and the Diary has to outlive them. Where a feature would show a popup of its own,
 * a stock popup takes its place, and its buttons run the callbacks that the fake has kept. A test
 * prepares the fakes, puts them into the services, plays, and then takes the text.
 */
#pragma once
// Fakes of the features around a level, which record what they are told.
#include "engine/Screen.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/LevelSignals.h"
#include "game/framework/signals/ShopSignals.h"
#include "game/level/MatchGameSceneController.h"
#include "game/level/popups/TimeAttackLosePopup.h"
#include "game/menu/HomeServices.h"

// Collects events as phrases in the order in which they happen, so that one comparison covers both
// what was told and when.
class Diary {
public:
    // Ends an entry with "; ", the last one included, so an expected text has to end that way too.
    // The format is checked against the arguments at compile time.
    template<class... Args> void Note(fmt::format_string<Args...> format, Args&&... args) {
        text += fmt::format(format, std::forward<Args>(args)...) + "; ";
    }
    // Hands over the text and empties it in one go, so the next call returns just what was noted
    // in between. The stored accounts are left alone.
    std::string Take() { return std::exchange(text, ""); }

    // Needs a running project, whose bus it uses. The handlers keep a pointer to this object, so
    // it must stay where it is for as long as signals can arrive.
    void ListenToSignals() {
        SignalBus& bus = *Project().SignalBus;
        bus.Subscribe<LevelStartedSignal>(this, [this](auto& s) { Note("started {} {}", s.Mode, s.LevelId); });
        bus.Subscribe<LevelWonSignal>(this, [this] { Note("won signal"); });
        bus.Subscribe<CurrencySpentSignal>(this, [this](auto& s) { Note("spent {} {}", s.CurrencySpent, s.Context); });
        // The account is kept whole while two of its fields go into the text. A test can thus
        // compare the order in the diary and look up further details in the copy.
        bus.Subscribe<LevelAccountSignal>(this, [this](auto& s) {
            account = s.LevelAccountData;
            Note("account {} {}", account.Mode, account.Outcome);
        });
        bus.Subscribe<MinigameLevelAccountSignal>(this, [this](auto& s) {
            miniGameAccount = s.MinigameLevelAccountData;
            Note("account {} {}", miniGameAccount.MiniGameId, miniGameAccount.Outcome);
        });
    }
    LevelAccountData account;  // the last ones that were sent
    MinigameLevelAccountData miniGameAccount;

private:
    std::string text;
};

// Stands for a popup of another room: "CloseButton" closes it, "RetryButton" accepts.
inline Ref<TimeAttackLosePopup> AnyPopup() { return LoadScreen<TimeAttackLosePopup>(TimeAttackLosePopup::PopupPath); }

// Uses the JSON form of a value, so enums appear in the diary as they are serialised and need no
// list of names here.
inline std::string NameOf(auto value) { return ToJson(value); }

// A hub with one feature, which answers everything.
struct FakeHub : IMetaGameFeature, ILevelResultListener, IWinLoseItemsProvider, IGameModeProvider, IWinStreakProvider {
    // The hub enters itself into its own handler, which is ready because members are built before
    // this body runs. Tests give that handler to the services, and calls come back to this object.
    explicit FakeHub(Diary& diary) : diary(diary) { handler.Add(*this); }
    GameProgressionMode CurrentProgression() const override { return progression; }
    int WinStreakLevel() const override { return winStreakLevel; }
    void LevelEntered(GameProgressionMode) override { diary.Note("entered"); }
    void LevelWon(GameProgressionMode) override { diary.Note("won"); }
    void LevelLost(GameProgressionMode) override { diary.Note("lost"); }
    void AddToLevelReport(LevelReport& report) const override { report.Add("piggy_coins_added", 20); }
    // Derived from the same field that GetItemsToLose hands out, so the two answers cannot
    // contradict each other.
    bool HasItemsToLose() const override { return !itemsToLose.empty(); }
    // Replaces whatever the caller had collected and leaves the accepted icons out of account.
    void GetItemsToLose(WinLoseItems& items, const AcceptedIcons&) const override { items = itemsToLose; }
    MetaGameHandler handler;
    Diary& diary;
    // Starts at the enum's zero value until a test picks a progression.
    GameProgressionMode progression{};
    int winStreakLevel = 0;
    WinLoseItems itemsToLose;
};

// The league field drives two answers: without it there is neither an end of content nor a level
// number, with it there are both.
struct FakeEvents : ILiveEvents {
    explicit FakeEvents(Diary& diary) : diary(diary) {}
    std::optional<EndOfContent> EndOfContentEvent() const override { return league; }
    std::optional<int> GetLevelNumber(bool isWon) const override {
        // The flag counts as one or zero, so the number is 40 before a win and 39 after it.
        return league ? std::optional(40 - isWon) : std::nullopt;
    }
    void SubmitProgressToEvent() override { diary.Note("submit"); }
    void ResetTrackers() override { diary.Note("reset trackers"); }
    void AddCollectedItemsToAllRelevantEvents(GmcEventCollectibleType type, int quantity) override {
        diary.Note("{} {}", NameOf(type), quantity);
    }
    Diary& diary;
    std::optional<EndOfContent> league;
};

// No dish was cooked yet: the stars go to the one that home has shown.
struct FakeRecipes : IRecipeEvent {
    explicit FakeRecipes(Diary& diary) : diary(diary) {}
    bool IsActive() const override { return true; }
    std::string GetLastDishId() const override { return ""; }
    std::string FeaturedDishIdShownOnMainMenu() const override { return "soup"; }
    // Three stars for the featured dish are noted as "3 stars for soup", which shows which of the
    // two dish ids the caller has used.
    void GiveStars(const std::string& dish, int stars) override { diary.Note("{} stars for {}", stars, dish); }
    Diary& diary;
};

// A life is lost in two steps: it is promised first, then either taken or forgiven. Changing count
// or endless puts the player into another state.
struct FakeLives : IPlayerLivesController {
    explicit FakeLives(Diary& diary) : diary(diary) {}
    PlayerLivesMode GetLivesState() const override {
        // Endless time is looked at first, so a player with no lives left but with time remaining
        // still counts as infinite. Otherwise 3 lives give BelowMax and 0 gives Empty; a full
        // stock is not reported.
        return endless > 0s ? PlayerLivesMode::Infinite
               : count > 0  ? PlayerLivesMode::BelowMax
                            : PlayerLivesMode::Empty;
    }
    Duration InfiniteLivesTimeRemaining() const override { return endless; }
    void TrySetLifeDeductionPromise() override { isPromised = true; }
    void ResetLifeDeductionPromises() override { isPromised = false; }
    // Reads the promise and clears it in one step. With 3 lives and a promise 2 are left, and a
    // second call takes nothing. Promising twice before it still costs one life.
    void ApplyLifeDeductionPromises() override { count -= std::exchange(isPromised, false); }
    // The comma notes the request first and then returns the popup, which the caller has to open.
    Ref<AbstractPopupController> CreateLivesPopup() override { return diary.Note("more lives"), AnyPopup(); }
    Diary& diary;
    int count = 3;
    Duration endless{};
    bool isPromised = false;
};

// Plays the level data it was given, with lives of its own that are kept apart from any others but
// write to the same diary.
struct FakeSideMap : ISideMapEvent {
    FakeSideMap(Diary& diary, RawLevelData level) : level(std::move(level)), lives(diary) {}
    bool IsActive() const override { return true; }
    bool IsPlayingSideMap() const override { return true; }
    int CurrentLevelIndex() const override { return index; }
    int LevelCount() const override { return 20; }
    const RawLevelData& LevelData() const override { return level; }
    // Moves on to the next index while the level data stays the same.
    void UpdateLevelConfigurationData() override { ++index; }
    IPlayerLivesController& Lives() override { return lives; }
    // Null until a test sets a proxy. The pointer leads into this object, so it is good for as
    // long as the fake lives and the proxy is not cleared.
    const SideMapEventComponentProxy* ComponentProxy() const override { return proxy ? &*proxy : nullptr; }
    std::optional<std::string> TryGetEnvironmentForCurrentLevel() const override { return environment; }
    std::optional<SideMapEventComponentProxy> proxy;
    std::optional<std::string> environment = "";  // of which there is no screen
    RawLevelData level;
    FakeLives lives;
    // Counts from zero: with 6 the level select popup shows "Stage 7".
    int index = 6;
};

struct FakeMiniGames : IMiniGames {
    FakeMiniGames(Diary& diary, RawLevelData level) : diary(diary), level(std::move(level)) {}
    bool PlayingMiniGame() const override { return true; }
    std::string CurrentLevelId() const override { return "soup"; }
    const RawLevelData& LevelData() const override { return level; }
    // Knows whatever id it is asked for and gives it back in the data. The three rewards differ in
    // quantity, so the amount in the diary tells which of them was chosen.
    std::optional<MiniGameData> TryGetMiniGameData(const std::string& id) const override {
        return MiniGameData{
            .LevelId = id, .Filename = "MiniGames/Soup.json", .Rewards = {{"Coin", 10}, {"Coin", 20}, {"Coin", 30}}};
    }
    void TryStartMiniGame(const MiniGameData&) override {
        // Starts over in the scene that is already there, so a match scene controller must exist
        // by then.
        LevelServices::Current().matchGame.MatchGameSceneController->ReInitScene();
    }
    void CompleteMiniGame(const std::string&, MinigameResult result) override { diary.Note("{}", NameOf(result)); }
    Ref<AbstractPopupController> CreateCompletePopup(const Prize& prize, std::function<void()> onClaim) override {
        // The prize must hold a payout, since it is read here without a check.
        diary.Note("medal {} pays {}", prize.medal, prize.payout->quantity);
        claim = std::move(onClaim);
        auto popup = AnyPopup();
        // The accept button calls what claim holds at the time of the press. A later popup
        // replaces the callback for the earlier one too.
        popup->RetryPressed.Add(this, [this] { claim(); });
        return popup;
    }
    Diary& diary;
    RawLevelData level;
    std::function<void()> claim;
};

struct FakeAds : IAdsFlow {
    bool IsAdAvailableForPlacement(const std::string&) const override { return true; }
    void RequestAd(const std::string&, const std::string&) override {}
    // Takes its strings by value, as a coroutine's references could end while it is suspended.
    Task<AdOutcome> TryShowAd(std::string, std::string) override {
        // The short delay makes the caller really wait. The two flags are read after it, so a test
        // may still change them while the ad is running.
        co_await Seconds(0.2);
        co_return {isSeen, wasDeclined};
    }
    bool isSeen = true, wasDeclined = false;
};

// Treats whatever level it is asked about as a reward level, so the diary shows for which number a
// reward was created.
struct FakeRewards : ILevelRewards {
    explicit FakeRewards(Diary& diary) : diary(diary) {}
    int LevelRewardProgression() const override { return 0; }
    bool HasUnredeemedLevelReward() const override { return false; }
    bool IsRewardLevel(int) const override { return true; }
    void CreateLevelReward(int level) override { diary.Note("reward {}", level); }
    void SyncLevelRewardProgress() override {}
    std::optional<RetryBoostReward> GetRetryBoostReward(int) const override {
        // The same two lists for whatever number is passed: a line bomb with five coins in the
        // first, an area bomb in the second. Their contents differ so that they can be told apart.
        return RetryBoostReward{{{"PreGameBoostLineBomb", 1}, {"Coin", 5}}, {{"PreGameBoostAreaBomb", 1}}};
    }
    Diary& diary;
};

struct FakeFirstTimeUser : IFirstTimeUser {
    // Levels 1 and 2 lead straight on to the next one, level 3 does not.
    bool ShouldAutoplayNextLevel(int level) const override { return level <= 2; }
    // Keeps the action and runs it when the popup's accept button is pressed. The popup is
    // returned unopened.
    Ref<AbstractPopupController> getNextPopup(std::function<void()> playAction) override {
        play = std::move(playAction);
        auto popup = AnyPopup();
        popup->RetryPressed.Add(this, [this] { play(); });
        return popup;
    }
    void TryFireFTUEAnalytic(const std::string&) override {}
    std::function<void()> play;
};

// Notes that the shop was asked for but opens nothing, so the popup that asked stays the current
// one.
struct FakeShop : IShop, IOfferPanels {
    struct Panel : IOfferPanelPresenter {
        explicit Panel(Diary& diary) : diary(diary) {}
        OfferPanelState PanelState() const override { return state; }
        // Assigns and returns in one expression, so an offer is available whenever it is tried.
        OfferPanelState TryShowOffer() override { return state = OfferPanelState::Shown; }
        void HideOffer() override { diary.Note("offer hidden"), state = OfferPanelState::Hidden; }
        void SetViewParent(SceneObject&, bool) override { diary.Note("offer moves"); }
        void SetDefaultViewParent() override {}
        void Update() override {}
        Diary& diary;
        OfferPanelState state{};
    };
    explicit FakeShop(Diary& diary) : diary(diary) {}
    void OpenWithContext(const std::string& context, const std::string& prefix) override {
        diary.Note("shop {} {}", context, prefix);
    }
    std::unique_ptr<IOfferPanelPresenter> CreateOfferPanelPresenter(const std::string&, SceneObject&) override {
        // A fresh panel on each call, owned by the caller and starting from the zero state. They
        // share the shop's diary.
        return std::make_unique<Panel>(diary);
    }
    Diary& diary;
};

struct FakePlayOnMessages : IPlayOnMessages {
    struct Presenter : IPlayOnMessagePresenter {
        // Unlike the fakes that just return a popup, this one opens it as well. Both callbacks are
        // stored first, because the buttons reach them through this presenter, which must
        // therefore live as long as the popup can be pressed.
        Ref<AbstractPopupController> TryShowPopup(Accepted onAccepted, std::function<void()> onRejected,
                                                  bool) override {
            accepted = std::move(onAccepted), rejected = std::move(onRejected);
            auto popup = AnyPopup();
            popup->RetryPressed.Add(this, [this] {
                // The entry is looked up at the time of the press, not when the popup opens, and
                // there has to be one then.
                accepted(*LevelServices::Current().playOns.TryGetPlayOnEntry(), "ContextualPlayOnPopup");
            });
            popup->QuitPressed.Add(this, [this] { rejected(); });
            CurrentScene().PopupManager->Open(popup);
            return popup;
        }
        // No place for an offer panel, so callers must cope with null.
        Ref<SceneObject> OfferPanelRoot() const override { return nullptr; }
        Accepted accepted;
        std::function<void()> rejected;
    };
    bool ContextualPlayOnMessagesEnabled() const override { return true; }
    std::unique_ptr<IPlayOnMessagePresenter> CreatePresenter(LevelAccountData&) override {
        return std::make_unique<Presenter>();
    }
};

struct FakeTutorials : ITutorials {
    explicit FakeTutorials(Diary& diary) : diary(diary) {}
    bool IsPlaying() const override { return false; }
    void EnableTutorials() override {}
    // Notes both the id and the file, which shows from which source the level came, and returns a
    // single cell of the grid.
    std::vector<GridIndex> LoadLevelTutorials(const LevelSource& level) override {
        diary.Note("tutorials of {} in {}", level.levelID, level.fileName);
        return {{1, 2}};
    }
    void MarkCurrentTutorialComplete() override { diary.Note("tutorial complete"); }
    Diary& diary;
};

// Plays two features that come up after a win. What they are told to prepare is noted, while the
// popups they could make are null.
struct FakeWinFollowers : IDailyReward, IRateUs {
    explicit FakeWinFollowers(Diary& diary) : diary(diary) {}
    void PreCacheAd() override { diary.Note("daily reward's ad"); }
    bool IsVisible() const override { return false; }
    // Zero means that nothing is left to wait for, so the daily reward can be claimed at once.
    std::int64_t GetTimeUntilCanClaimNextDailyReward() const override { return 0; }
    void CreateRewardAndOpenPopup() override {}
    Ref<AbstractPopupController> CreateRewardPopup(int) override { return nullptr; }
    Ref<AbstractPopupController> CreateInfoPopup() override { return nullptr; }
    bool IsAFixedLevelToShow() const override { return true; }
    void SetShouldShowRating() override { diary.Note("rating is due"); }
    Diary& diary;
};

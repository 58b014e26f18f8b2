// Reasons to come back: mini-games, coins for hard levels, gifts after some days, and the last offer to play on.
#include "EventControllerSteps.h"
#include "game/analytics/SessionTracker.h"
#include "game/content/QJContentSystem.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/framework/signals/AppSignals.h"
#include "game/framework/signals/SignalBus.h"
#include "game/framework/time/TimeUtils.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/level/overrides/OtaLevelFileOverrideProvider.h"
#include "game/menu/HomeServices.h"
#include "game/progression/winstreak/WinStreakEventController.h"
#include "game/retention/hardlevels/RewardMultiplierController.h"
#include "game/retention/minigames/MiniGamesController.h"
#include "game/retention/playon/PlayOnSubjects.h"
#include "game/retention/welcomeback/WelcomeBackGiftFlow.h"
#include "game/retention/welcomeback/WelcomeBackNotificationsBuilder.h"
#include "packages/EventService/EventService.h"

STARTUP_STEP(AddRewardMultiplierController) {
    // Nothing else needs to be told here: AddEventController puts the controller into the hub and
    // registers its OnFrame.
    AddEventController<RewardMultiplierController>(startup, LevelServices::Current().levels);
}

// ---- Mini-games ----

static std::optional<std::string> ReadMiniGame(const MiniGameData& miniGame) {
    if (auto other = LevelServices::Current().levelOverrides->TryLoadLevelFileOverride(miniGame.LevelId))
        return other->text;
    return Project().ContentSystem->CAS.LoadAllText(miniGame.Filename + ".json");
}

STARTUP_STEP(AddMiniGamesController) {
    Player& player = *Project().Player;
    // ReadMiniGame goes in as a function and fetches the level overrides at each read, so they may
    // be set after this step.
    auto& miniGames = startup.Make<MiniGamesController>(player, *Project().GlobalRemoteSettingsProvider, ReadMiniGame);
    LevelServices::Current().miniGames = &miniGames;
    HomeServices& home = HomeServices::Current();
    home.miniGames = &startup.Make<MiniGameRewards>(miniGames, player);
    home.listeners.push_back(&miniGames);
}

// ---- Gifts after some days ----

static void FollowMainMenu(WelcomeBackGiftController& gifts) {
    auto note = [&gifts] {
        if (HomeServices::Current().screen) gifts.NoteMainMenuSeen();
    };
    Project().SignalBus->Subscribe<AppPausedSignal>(&gifts, note);
    Project().SignalBus->Subscribe<AppClosedSignal>(&gifts, note);
    Project().TransitionService->TransitionStartedEvent.Add(&gifts, note);
}

// A clock that was once ahead must not hold the gifts back until then.
static DateTime UnlessAhead(DateTime time) {
    return DateTime::FromEpochSeconds(TimeUtils::UnlessAhead(time.ToEpochSeconds()));
}

static void AnswerFromGifts(IPlayerFacts& facts, GameDataModelProvider& models) {
    facts.lastTimeMainMenuSeen = [&models] {
        // A default DateTime means that no time was saved; it goes out as no value, so that nobody
        // reckons with it as a real date.
        const DateTime seen = models.GetLastTimeMainMenuSeen();
        return seen == DateTime() ? std::nullopt : std::optional(seen);
    };
    facts.welcomeBackGift = [&models] {
        const auto data = models.Get<WelcomeBackGiftsSaveData>();
        IPlayerFacts::WelcomeBackGift gift = {.unlockDate = UnlessAhead(data->UnlockDate), .lastClaimedAt = {}};
        // Keeps the latest claim: claims on days 3, 9 and 5 leave 9. value_or gives the first
        // comparison something to start from, and with no claims lastClaimedAt stays empty. Each
        // date passes through UnlessAhead before it is compared, so one from a fast clock cannot
        // win by its raw value.
        for (const auto& [id, claimed] : data->ClaimedGifts)
            gift.lastClaimedAt = std::max(gift.lastClaimedAt.value_or(DateTime()), UnlessAhead(claimed.ClaimedAt));
        // The gift itself has a value even if none was ever claimed; only lastClaimedAt can be
        // empty.
        return std::optional(gift);
    };
}

STARTUP_STEP(AddWelcomeBackGiftController) {
    auto& facts = startup.Get<IPlayerFacts>();
    // SessionTracker is looked up only when the end of the last session is asked for, so it may be
    // made after this step; startup must still exist then.
    auto& gifts = startup.Make<WelcomeBackGiftController>(WelcomeBackGiftController::Surroundings{
        .rewards = RewardServices::Current(),
        .remoteSettings = *Project().GlobalRemoteSettingsProvider,
        .flags = *Project().FeatureFlags,
        .facts = facts,
        .endOfLastSession = [&startup] { return startup.Get<SessionTracker>().SessionEndTime; }});
    startup.Get<MetaGameHandler>().Add(gifts);
    // The facts serve both ways: the gift controller is given them, and their answers about gifts
    // come from the saved models, not from the controller.
    AnswerFromGifts(facts, Project().Player->Models);
    FollowMainMenu(gifts);
    HomeServices::Current().steps.Add(HomeFlowTypes::eWelcomeBackGift, [&gifts](IHomeScreenContext&) {
        return std::make_shared<WelcomeBackGiftFlow>(gifts);
    });
    auto& notifications = startup.Get<LocalNotificationService>();
    notifications.AddFactory(startup.Make<WelcomeBackNotificationsBuilder>(gifts, notifications));
}

// ---- The last offer to play on ----

STARTUP_STEP(AddPlayOnMessageController) {
    auto& facts = startup.Get<IPlayerFacts>();
    auto& messages = startup.Make<PlayOnMessages>(
        PlayOnMessages::Surroundings{.remoteSettings = *Project().GlobalRemoteSettingsProvider,
                                     .flags = *Project().FeatureFlags,
                                     .facts = facts,
                                     .packs = *Project().AssetManager,
                                     .downloads = startup.Get<OTAContentManager>()});
    // Each subject is a function that makes another, which fills a SceneObject. The default makes
    // one that leaves the object untouched, so a message without a subject of its own needs no
    // special case. EventService and WinStreakEventController are fetched at once and must already
    // exist.
    messages.subjects = {{"Default", [] { return [](SceneObject&) {}; }},
                         {"Hot Streak Event", PlayOnSubjects::HotStreak(startup.Get<EventService>())},
                         {"Win Streak", PlayOnSubjects::WinStreak(startup.Get<WinStreakEventController>())},
                         {"Reward Track Event", PlayOnSubjects::RewardTrack(startup.Get<EventService>())}};
    LevelServices::Current().playOnMessages = &messages;
}

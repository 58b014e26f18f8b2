/*
 * Puts the league's theme and scenery on the home screen and takes them off again, as the state of
 * the event and the furnishing of the kitchen demand. Each change goes through ChangeTheme, which
 * keeps the follow-up work in `behindCurtain` until OnThemeChanged runs it. `isThemeOn` says what
 * was last asked for, so it changes before the scenery does.
 */
#include "EndOfContentAtHome.h"

#include "EndOfContentPopups.h"
#include "QJEventService.h"
#include "VIPLeagueHUD.h"
#include "game/events/QJEventServiceHelper.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/themes/ThemeManager.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"

using enum HomeScreenEnvironmentEnum;

EndOfContentAtHome::EndOfContentAtHome(const QJEventService& events, const EventService& leagues, LevelServices& level)
    : events(events),
      leagues(leagues),
      level(level) {
    Project().ThemeManager->OnThemeChanged.Add(this, &EndOfContentAtHome::OnThemeChanged);
}

// ---- For the home screen ----

std::optional<IEndOfContentAtHome::State> EndOfContentAtHome::LeagueState() const {
    Ref<EndOfContentEvent> event = events.ActiveEndOfContent();
    if (!event) return std::nullopt;
    // Until home has shown that he is in, GetLevelNumber gives nothing, so a hidden event counts
    // as stage 1.
    auto stage = [&](bool useWinOffset) {
        return event->IsHidden() ? std::optional(1) : event->GetLevelNumber(useWinOffset);
    };
    return State{.isActive = true,
                 .isVisible = event->IsVisible(),
                 .needsIntro = event->NeedsIntro(),
                 .willEnterEoc = IsThemeDue() && !isThemeOn,
                 .showUnlockSoon = event->ShowUnlockSoon(),
                 .stage = stage(/*useWinOffset=*/false),
                 .stageBeforeWin = stage(/*useWinOffset=*/true)};
}

void EndOfContentAtHome::ResetHidden() {
    if (auto event = events.ActiveEndOfContent()) event->ResetHidden();
}

void EndOfContentAtHome::OnHomeIdle() {
    // The return opens one league's result at a time; another one waits for a later idle call.
    for (const auto& league : QJEventServiceHelper::Of<EndOfContentGMCEvent>(
             QJEventServiceHelper::GetEvents(leagues, {EventStateCategory::Ending})))
        if (league->HasResultToShow() && !league->HasOpenPopup())
            return league->OpenFor("AutoOpenedLeagueEndedWhileOnMainMenu");
}

// PutThemeOnIfDue is false both when the theme is not due and when it is on already, so IsThemeDue
// is asked again before the theme is taken off.
void EndOfContentAtHome::UpdateEventStates() {
    Ref<EndOfContentEvent> event = events.ActiveEndOfContent();
    if (event && event->UpdateEventState())
        TakeThemeOff([this] { level.home->screen->BuildEndOfContentEndedFlow(); });
    else if (!PutThemeOnIfDue() && !IsThemeDue())
        TakeThemeOff();
}

// ---- Its theme ----

bool EndOfContentAtHome::IsThemeDue() const {
    Ref<EndOfContentEvent> event = events.ActiveEndOfContent();
    return event && event->IsVisible() && !level.home->IsFurnishing();
}

// An action still waiting belongs to the scene that is gone, so it is dropped first. A player who
// needs the intro gets no theme here: with `isThemeOn` set, PutThemeOn would not run and clear his
// flag.
void EndOfContentAtHome::TakeUpPlayer() {
    behindCurtain = nullptr;
    Ref<EndOfContentEvent> event = events.ActiveEndOfContent();
    const bool isIn = event && event->IsVisible() && !event->NeedsIntro();
    if (isThemeOn && !isIn) ChangeTheme(false, nullptr);
    if (!isThemeOn && isIn) ChangeTheme(true, nullptr);
}

bool EndOfContentAtHome::PutThemeOnIfDue() {
    if (!IsThemeDue() || isThemeOn) return false;
    PutThemeOn();
    return true;
}

void EndOfContentAtHome::PutThemeOn() {
    ChangeTheme(true, [this] {
        Ref<EndOfContentEvent> event = events.ActiveEndOfContent();
        if (!event) return;
        level.levels.SetLevelIndex(level.player->LevelToPlay());
        // Read before the flag is cleared, since only a first entry asks for a save.
        const bool isNewcomer = event->NeedsIntro();
        event->SetNeedsIntro(false);
        if (isNewcomer) level.player->RequestWriteProgressSaveDataToExternal("Chef League", {.forceOfflineSave = true});
        ShowScenery(eEndOfContent);
    });
}

void EndOfContentAtHome::TakeThemeOff(std::function<void()> action) {
    if (!isThemeOn) return;
    ChangeTheme(false, [this, action] {
        ShowScenery(eDefault);
        if (action) action();
    });
}

// The curtain is that of the theme.  Under another one, such as the side map's, none closes.
void EndOfContentAtHome::ChangeTheme(bool isForLeague, std::function<void()> action) {
    ThemeManager& themes = *Project().ThemeManager;
    const std::string before = themes.GetThemeId();
    // Stored before the theme is set, so that a change announced from within SetTheme or
    // UnsetTheme already finds it.
    behindCurtain = std::move(action);
    isThemeOn = isForLeague;
    // `theme` remembers the name, because the event may be gone when the theme must be unset.
    // Callers that pass true have checked that there is an active event.
    if (isForLeague)
        themes.SetTheme(theme = events.ActiveEndOfContent()->Definition().theme);
    else
        themes.UnsetTheme(theme);
    // With the same id as before no change of theme is to be waited for, so the action runs at
    // once.
    if (themes.GetThemeId() == before) OnThemeChanged();
}

void EndOfContentAtHome::OnThemeChanged() {
    // The member is emptied before the call, so the action runs once and may itself start another
    // change.
    if (auto action = std::exchange(behindCurtain, nullptr)) action();
}

void EndOfContentAtHome::ShowScenery(HomeScreenEnvironmentEnum environment) const {
    if (!level.home->screen) return;  // the player has gone before the curtain was closed
    level.home->screen->SwitchEnvironment(environment);
    if (auto medallion = Medallion()) medallion->Setup();
}

Ref<VIPLeagueHUD> EndOfContentAtHome::Medallion() const {
    return level.home->screen ? level.home->screen->Find<VIPLeagueHUD>() : nullptr;
}

// ---- The kitchen, which the league's scenery hides ----

bool EndOfContentAtHome::MakeWayForKitchen(std::function<void()> onGone) {
    // False means that `onGone` will not be called.
    if (!isThemeOn) return false;
    TakeThemeOff(std::move(onGone));
    return true;
}

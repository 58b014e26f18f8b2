/*
 * Prepares the popup shown before a level: Setup fills title, goals, boosts and event widgets in
 * one pass. Update afterwards only checks whether the first-try event has ended. The play button
 * raises OnPlayAction and then closes the popup if it still exists. The start of closing is heard
 * through a listener that Setup adds, which informs the dialogue conditions and stops the
 * particles.
 */
#include "LevelSelectPopup.h"

#include "LevelPopups.h"
#include "engine/Particles.h"
#include "game/framework/TutorialIdentifiers.h"
#include "game/level/LevelContent.h"
#include "game/level/LevelServices.h"
#include "game/level/boosts/PreGameBoostButton.h"
#include "game/level/hud/ObjectivesDisplay.h"

void LevelSelectPopup::Setup(Options options) {
    LevelServices& services = LevelServices::Current();
    // The close button is optional in the prefab, so it is tested first. Nothing here switches it
    // on: showCloseButton true leaves it as the prefab has it.
    if (!options.showCloseButton && buttonClose) buttonClose->SetActive(false);
    if (services.metaGame)
        services.metaGame->ShowRewardMultiplierTag(*multiplierRewardTagView, services.levels.GetLevelSelectionUI());
    if (services.dialogueConditions) services.dialogueConditions->OnLevelSelectPopupOpened();
    ShowTitle(options.getLocalisedName);
    ShowGoals();
    if (!PreGameBoostButton::AreUnlocked()) ShowBoostersAsPreview();
    ShowEvents();
    // Balances OnLevelSelectPopupOpened above: the listener reports the closing to the dialogue
    // conditions.
    OnPopupClosingBegins.Add(this, &LevelSelectPopup::OnClosingBegins);
    AskForBoostsTutorial();
    if (services.firstTimeUser && !services.IsPlayingSideMap())
        services.firstTimeUser->TryFireFTUEAnalytic(fmt::format("Level{}StartPopup", services.levels.LevelIndex()));
}

void LevelSelectPopup::ShowTitle(bool getLocalisedName) {
    LevelServices& services = LevelServices::Current();
    const LevelConfigurationDataProvider& levels = services.levels;
    // The side map and a numbered event stage come first, so getLocalisedName matters only when
    // neither applies. The difficulty theme and the sign-in panel are dressed only in the
    // localised main progression. The side map's index counts from zero: 4 is shown as level 5.
    if (services.IsPlayingSideMap()) {
        titleText->LocaliseWithKey(localisationKeyTitle, {services.sideMap->CurrentLevelIndex() + 1});
        services.sideMap->ApplySeasonalAssets(Object());
    } else if (auto stage = services.events ? services.events->GetLevelNumber(false) : std::nullopt) {
        titleText->LocaliseWithKey("Header[StageNum]", {*stage});
    } else if (getLocalisedName) {
        titleText->LocaliseWithKey(localisationKeyTitle, {levels.LevelIndex()});
        DressSignInPanel(signInPanel);
        ApplyDifficultyTheme(theme, levels.GetLevelSelectionUI());
    } else {
        titleText->text = levels.LevelFileName();
    }
}

void LevelSelectPopup::ShowGoals() {
    LevelServices& services = LevelServices::Current();
    const LevelContent& content = services.Content();
    const RawLevelData& data = services.IsPlayingSideMap() ? services.sideMap->LevelData() : services.levels.Data();
    Level level(content.match, {.data = data});  // some goals are counted on its board
    // Dishes are set up from the raw data, so here the level serves only to tell the mode;
    // objectives come from its current resolution stage.
    if (level.IsTimeAttackMode())
        objectivesDisplay->SetUpDishes(data, content);
    else
        objectivesDisplay->SetUpObjectives(level.resolver->CurrentResolutionStage().objectives, content);
}

// Small, and without a heading: there is nothing to choose yet.
void LevelSelectPopup::ShowBoostersAsPreview() {
    boostersHeading->SetActive(false);
    boosters->scale = 0.6f;
}

void LevelSelectPopup::ShowEvents() {
    Ref<ILiveEvents> events = LevelServices::Current().events;
    // The active flag then stands for the whole condition, so the next line can use events without
    // another null check. The giveaway bar below works the same way.
    attemptPanelContainer->SetActive(events && events->IsFirstTryCompletionRunning());
    if (attemptPanelContainer->IsActiveSelf()) events->ShowAttemptPanel(*attemptPanelContainer);
    giveawayProgressBarView->SetActive(events && events->IsInGiveaway());
    if (giveawayProgressBarView->IsActiveSelf()) events->ShowGiveawayProgressBar(*giveawayProgressBarView, false);
}

void LevelSelectPopup::AskForBoostsTutorial() {
    LevelServices& services = LevelServices::Current();
    // The level must match exactly: with an unlock level of 8 the tutorial is asked for at 8 and
    // no longer at 9. Each Setup at that level asks again.
    if (services.tutorials && services.levels.LevelIndex() == services.Content().match->preGameBoosts.UnlockLevel)
        services.tutorials->TryPlayTutorial(services.tutorials->IsInGroupA()
                                                ? TutorialIdentifiers::PreGameBoosts
                                                : TutorialIdentifiers::PreGameBoostsGroupB);
}

// The first-try event may end while the player thinks.
void LevelSelectPopup::Update(float seconds) {
    // Without a meta game the method ends here, so the attempt panel is not checked either; the
    // error is logged once and not on every frame.
    if (!LevelServices::Current().metaGame)
        return LogOnce(LogLevel::Error, "[LevelSelectPopup]  MetaGameHandler not provided");
    // Frame times are added up to the interval: with 1 second and frames of 0.4, the check runs on
    // the third frame at 1.2. The surplus of 0.2 is dropped by the reset.
    if ((sinceUpdate += seconds) < updateIntervalSeconds) return;
    sinceUpdate = 0;
    Ref<ILiveEvents> events = LevelServices::Current().events;
    if (!events || !events->IsFirstTryCompletionRunning()) attemptPanelContainer->SetActive(false);
}

void LevelSelectPopup::PlayButtonPressed() {
    if (IsClosing()) return;
    // Done before the event, whose listeners may destroy the popup. OnClosingBegins stops the
    // particles again, which only repeats the same setting.
    StopWinStreakParticles();
    Ref<LevelSelectPopup> self = this;
    OnPlayAction.Raise();
    if (self) Close(true);
}

void LevelSelectPopup::OnClosingBegins() {
    if (auto listener = MenuServices::Current().dialogueConditions) listener->OnLevelSelectPopupClosed();
    StopWinStreakParticles();
}

void LevelSelectPopup::StopWinStreakParticles() {
    if (!winStreakButtonAddon) return;
    for (auto& particles : winStreakButtonAddon->GetAll<Particles>()) particles->SetEnabled(false);
}

void LevelSelectPopup::InitWithSpoofData() {
    // Lasts until this method returns, so Setup reads the sample level, while the popup stays open
    // after the player's own level is back.
    const SampleLevel sample;
    Setup({.showCloseButton = false});
}

void LevelSelectPopup::Describe(Fields& fields) {
    AbstractPopupWithSignInPanel::Describe(fields);
    // The theme is a member here and not a base class, so its fields are described through it.
    theme.DescribeTheme(fields);
    fields("titleText", titleText).Required();
    fields("localisationKeyTitle", localisationKeyTitle);
    fields("objectivesDisplay", objectivesDisplay).Required();
    fields("boosters", boosters).Required();
    fields("boostersHeading", boostersHeading).Required();
    // Not required, like winStreakButtonAddon below; code that uses either of them has to test for
    // null.
    fields("buttonClose", buttonClose);
    fields("multiplierRewardTagView", multiplierRewardTagView).Required();
    fields("attemptPanelContainer", attemptPanelContainer).Required();
    fields("giveawayProgressBarView", giveawayProgressBarView).Required();
    fields("winStreakButtonAddon", winStreakButtonAddon);
    fields("updateIntervalSeconds", updateIntervalSeconds);
    fields.Operation("PlayButtonPressed", &LevelSelectPopup::PlayButtonPressed).Required();
}

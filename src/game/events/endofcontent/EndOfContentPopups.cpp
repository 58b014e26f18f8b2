/*
 * Fills the league's welcome and its table from the event that is active at that moment, and copes
 * with there being none. The welcome counts down to the end and closes itself; the table adds a
 * bar towards the next hamper to what RankedEventPopup sets up. Create also reports the player as
 * welcomed, which InitWithSpoofData leaves out.
 */
#include "EndOfContentPopups.h"

#include "QJEventService.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/EventSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/widgets/GoalBar.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"

static Ref<EndOfContentEvent> ShownEvent() {
    auto events = LevelServices::Current().metaGame->TryGetFeature<QJEventService>();
    return events ? events->ActiveEndOfContent() : nullptr;
}

// ---- The welcome ----

Ref<EndOfContentStartPopup> EndOfContentStartPopup::Create() {
    auto popup = LoadScreen<EndOfContentStartPopup>(PopupPath);
    popup->Setup(ShownEvent());
    if (auto event = ShownEvent()) event->OnWelcomed();
    return popup;
}

Ref<EndOfContentStartPopup> EndOfContentStartPopup::Open() {
    auto popup = Create();
    CurrentScene().PopupManager->Open(popup);
    return popup;
}

void EndOfContentStartPopup::Setup(Ref<const EndOfContentEvent> event) {
    if (!event) return;
    // The reference is tested again at each call. If the event has gone, the time left is zero,
    // which Update takes for the end.
    timeLeft = [event] { return event ? event->TimeToFinish() : Duration(); };
    countdown->SetupTimerVerbose(timeLeft, TimeFormatType::LongVariable, "Info[Event_Ended]", "Info[Event_EndsIn]");
}

void EndOfContentStartPopup::Update(float) {
    // Without an event timeLeft stays empty, and the popup doesn't close by itself. IsClosing
    // keeps the button from being pressed again in each frame while it closes.
    if (timeLeft && timeLeft() <= Duration() && !IsClosing()) OnCloseButtonPressed();
}

void EndOfContentStartPopup::InitWithSpoofData() { Setup(ShownEvent()); }

void EndOfContentStartPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("countdown", countdown).Required();
}

// ---- The table ----

void EndOfContentLeaderboardPopup::OnSetup() {
    title->text = "Heading[EOCEvent_Title]";
    RankedEventPopup::OnSetup();
    ShowProgress();
}

void EndOfContentLeaderboardPopup::ShowProgress() {
    Ref<EndOfContentEvent> own = ShownEvent();
    const auto step = own ? own->NextReward() : std::nullopt;
    rewardProgress->Object().SetActive(step.has_value());
    if (!step) return;
    // The bar counts within the step, not from zero: with a step from 10 to 25 and 14 trophies it
    // shows 4 of 15, and the text names 15.
    rewardProgress->Show(own->GetProgress() - step->from, step->to - step->from);
    infoText->text = LocalisationUtils::GetLocalisedTextWithNamedParamsFromKey("Info[EOCLevelRewards_Explanation]",
                                                                               {{"TrophyNum", step->to - step->from}});
}

// Under the name by which its medallion and hampers report, too.
void EndOfContentLeaderboardPopup::Report() {
    if (event) Fire(EventInteractionSignal{"eoc_league", context, 1, event->Place(), outcome});
}

void EndOfContentLeaderboardPopup::Describe(Fields& fields) {
    RankedEventPopup::Describe(fields);
    fields("rewardProgress", rewardProgress).Required();
}

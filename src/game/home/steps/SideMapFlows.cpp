#include "SideMapFlows.h"

#include "game/events/rewards/EventRewardFlow.h"
#include "game/home/sidemap/SideMapHomeTabController.h"
#include "game/menu/HomeServices.h"

static bool MascotSays(const std::string& dialogue) {  // false: no line shows
    Ref<IHomeMascot> mascot = HomeServices::Current().mascot;
    return !dialogue.empty() && mascot && mascot->ShowDialogue(dialogue, /*withAnimations=*/true, 0);
}

static Routine UntilMascotHasFinished() {
    co_await Until([] { return !HomeServices::Current().IsShowingDialogue(); });
}

static constexpr auto invitation = "SideMapDialogueIntroRel";

bool SideMapIntroFlow::IsDue(const SideMapEventController& mode) {
    const Ref<SideMapEvent> event = mode.Event();
    if (!event || !event->IsActive() || event->Name(invitation).empty()) return false;
    const auto& saved = event->Saved();
    return !saved.IntroDialoguePlayed && !saved.FirstEntryDialoguePlayed;  // who has been there needs no invitation
}

Routine SideMapIntroFlow::Run() {
    Ref<SideMapEvent> event = mode.Event();
    if (event && event->IsActive()) event->Inbox.ConsumeAllNotificationsOfType(Notification::EventStarted);
    if (!IsDue(mode) || !MascotSays(event->Name(invitation))) co_return;
    co_await UntilMascotHasFinished();
    if (!event) co_return;
    event->Saved().IntroDialoguePlayed = true;
    if (!HomeServices::Current().mascot->IsNormalDialogue(event->Name(invitation))) co_return;
    // Entering ends home's steps, and with them this one.
    MainLoop::Current().Post([mode = Ref(&mode)] {
        if (mode) mode->EnterSideMapMode();
    });
    co_await NextFrame();
    co_await NextFrame();
}

// Of the level that was just won, and of those whose hamper another device has left.
Routine SideMapEventLevelRewardFlow::Run() {
    Ref<SideMapEvent> event = mode.Event();
    if (event) event->Update();  // its goals count the level that was just won
    for (int level = 0; event && level < event->CurrentLevelIndex(); ++level)
        if (auto prize = event->PrizeOfLevel(level)) {
            EventRewardFlow reward(event, *prize, event->PrizeLook(),
                                   BaseEventRewardHamperPopup::AnimatedTextPopupPath);
            co_await reward.Run();
        }
}

Routine SideMapEventProgressBarFlow::Run() {
    if (tab) co_await tab->ProgressBar().MovePin();
}

Routine SideMapEventDialogueFlow::Run() {
    if (MascotSays(mode.TakeDialogue())) co_await UntilMascotHasFinished();
}

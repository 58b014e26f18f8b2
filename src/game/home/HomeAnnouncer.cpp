/*
 * Runs home's steps one sequence at a time and lets the features speak afterwards. NewSequence
 * takes the player's attention and holds it as services.runningSteps, which counts as busy until
 * the sequence ends or End is called. Prepared steps wait for Update to start them, while single
 * steps and ads start at once. TellNews stays silent until areStepsOver is set and the attention
 * is free.
 */
#include "HomeAnnouncer.h"

#include "game/framework/Refs.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/menu/IHomeScreenContext.h"
#include "game/menu/pages/IMenuPager.h"
#include "game/menu/steps/GeneralFlows.h"

// ---- Steps ----

void HomeAnnouncer::End() {
    sequence.reset();
    lateNews.RemoveUpdate();
    services.runningSteps.reset();
}

// Clearing areStepsReady keeps Update from starting a sequence that is still being filled;
// PrepareSteps sets it as its last act.
FlowSequence& HomeAnnouncer::NewSequence() {
    services.runningSteps = services.attention.Take("home's steps");
    areStepsReady = false;
    sequence = std::make_unique<FlowSequence>();
    sequence->isPlayerBusy = [this] {
        return page.Pager().FTUEActive || services.IsFurnishing() || services.IsPerformingDailyEventCeremony()
               || services.IsShowingDialogue();
    };
    return *sequence;
}

void HomeAnnouncer::PrepareSteps(const std::vector<HomeFlowTypes>& order, float pause) {
    areStepsOver = false;
    FlowSequence& steps = NewSequence();
    steps.AddFlow([&] { return std::make_shared<TimeOutFlow>(pause); });
    for (HomeFlowTypes type : order) {
        services.steps.AddTo(steps, type, page);
        if (type != HomeFlowTypes::eProcessUnredeemedRewards) continue;
        steps.AddFlow([&] {
            return std::make_shared<SingleActionFlow>([this] {
                if (services.league) services.league->ResetHidden();
            });
        });
    }
    areStepsReady = true;
}

void HomeAnnouncer::Update() {
    if (!areStepsReady || Project().TransitionService->IsTransitioning() || services.IsFurnishing()) return;
    areStepsReady = false;
    sequence->Start([this] { OnStepsEnded(); });
}

void HomeAnnouncer::RunStep(HomeFlowTypes type, float pause) {
    FlowSequence& steps = NewSequence();
    steps.AddFlow([&] { return std::make_shared<TimeOutFlow>(pause); });
    services.steps.AddTo(steps, type, page);
    steps.Start([this] { OnStepsEnded(); });
}

// The new sequence is empty and isn't started, so OnStepsEnded doesn't come and the attention
// stays taken until another sequence ends or the visit does.
void HomeAnnouncer::StopSteps() {
    areStepsOver = false;
    NewSequence();
}

void HomeAnnouncer::OnStepsEnded() {
    services.runningSteps.reset();
    services.Tell(&IHomeListener::OnBootFlowComplete);
    areStepsOver = true;
}

// An ad leaves areStepsOver as it is and doesn't announce OnBootFlowComplete; when it ends, it
// only gives the attention back.
void HomeAnnouncer::RunAd(std::shared_ptr<Flow> ad) {
    NewSequence().AddFlow([&] { return ad; });
    sequence->Start([this] { services.runningSteps.reset(); });
}

// ---- News ----

bool HomeAnnouncer::MaySpeak() const {
    return areStepsOver && !services.attention.IsAwaited() && services.attention.IsFree();
}

void HomeAnnouncer::TellNews() {
    // MaySpeak is asked again before each listener, since the one before may have opened a popup.
    // The index, and the size read anew, keep the loop valid if a listener adds others.
    for (std::size_t i = 0; i < services.listeners.size(); ++i) {
        if (!MaySpeak()) return;
        if (Ref<IHomeListener> listener = services.listeners[i])
            Guard("a listener to the home screen", [&] { listener->OnHomeIdle(); });
    }
    const auto late = MaySpeak() ? services.steps.StepWithLateNews() : std::nullopt;
    if (!late) return;
    services.steps.AddTo(lateNews, *late, page);
    lateNews.Start();
}

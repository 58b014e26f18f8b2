/*
 * On entering a state, looks up the last audio key among the censors and, on a match, runs that
 * entry's timings as a routine that switches the bar on and off.
 */
#include "CensorBarControl.h"

#include "game/mascot/level/InGameZorbelAnimationController.h"

void CensorBarControl::OnStateEnter(Animator& states) {
    auto zorbel = states.Object().Get<InGameZorbelAnimationController>();
    std::string said = states.Object().Get<ZorbelStates>()->LastAudioKey;
    auto censor = std::ranges::find(censors, said, &CensorControl::audioKey);
    // The state may be left before the words are over, so the routine is the mascot's.
    if (zorbel && censor != censors.end()) zorbel->StartRoutine(ShowBar(zorbel->CensorBar(), censor->timings));
}

// Timings add up: delay 0.5 and duration 1, then 0.2 and 0.3, show the bar from 0.5 to 1.5 and
// from 1.7 to 2 seconds. The list is taken by value because the routine outlives the call.
Routine CensorBarControl::ShowBar(Ref<SceneObject> bar, std::vector<Timing> timings) {
    for (const Timing& timing : timings) {
        co_await Seconds(timing.delay);
        if (bar) bar->SetActive(true);
        co_await Seconds(timing.duration);
        if (bar) bar->SetActive(false);
    }
}

void CensorBarControl::Timing::Describe(Fields& fields) {
    fields("delay", delay);
    fields("duration", duration);
}

void CensorBarControl::CensorControl::Describe(Fields& fields) {
    fields("audioKey", audioKey);
    fields("timings", timings);
}

void CensorBarControl::Describe(Fields& fields) {
    ZorbelStateBehaviour::Describe(fields);
    fields("censors", censors).Required();
}

/*
 * Takes a queue of flows through one at a time. StartNext starts the first one, and its end,
 * whether by itself, by an exception or by Exit from outside, comes back through OnFlowExit, which
 * starts the next. Update watches for a flow that idles too long and ends it the same way.
 */
#include "Flow.h"

#include "Refs.h"
#include "game/framework/application/AppLifecycle.h"
#include "game/framework/popups/PopupManager.h"

static constexpr float secondsToComplain = 10, secondsToGiveUp = 30;

void Flow::Exit() {
    if (sequence) sequence->OnFlowExit(*this);
}

// The parameter keeps the flow while it runs.
static Routine RunToItsEnd(std::shared_ptr<Flow> flow) {
    try {
        co_await flow->Run();
    } catch (...) { LogError(std::current_exception(), flow->GetFlowName()); }
    // Reached after an exception too, so a failed flow does not hold up the queue.
    flow->Exit();
}

void FlowSequence::AddFlow(const std::function<std::shared_ptr<Flow>()>& make) {
    Guard("making a flow", [&] {
        if (auto flow = make()) flows.push_back(std::move(flow));
    });
}

void FlowSequence::Start(Callback onExit) {
    // Ends a flow left from an earlier run and takes the old handler off before a new one is
    // added.
    RemoveUpdate();
    this->onExit = std::move(onExit);
    trace = std::make_shared<FlowSequenceTrace>();
    if (!flows.empty()) AppLifecycle::GetInstance().OnApplicationUpdated.Add(this, &FlowSequence::Update);
    StartNext();
}

void FlowSequence::StartNext() {
    if (flows.empty()) {
        RemoveUpdate();
        // Emptied before the call, so that it runs once and may itself call Start with another
        // one.
        if (auto done = std::exchange(onExit, nullptr)) Guard("the end of a flow sequence", done);
        return;  // `this` may be gone
    }
    timer = timerOffset = 0;
    // The local pointer keeps the flow alive: its first steps may already end it and replace
    // current.
    std::shared_ptr<Flow> flow = current = std::move(flows.front());
    flows.pop_front();
    flow->sequence = this;
    flow->trace = trace;
    flow->hasExited = false;
    flow->running = RunToItsEnd(flow);
    if (flow->hasExited) flow->running.Stop();  // by its first steps, which are over only now
}

void FlowSequence::OnFlowExit(const Flow& flow) {
    // A late Exit of a flow that is no longer current must not skip the one that runs now.
    if (current.get() != &flow) return;
    std::shared_ptr<Flow> ended = std::move(current);
    ended->hasExited = true;
    ended->running.Stop();
    StartNext();
}

void FlowSequence::RemoveUpdate() {
    AppLifecycle::GetInstance().OnApplicationUpdated.Remove(this, &FlowSequence::Update);
    Stop();
}

void FlowSequence::Stop() {
    // Unlike OnFlowExit this starts no successor.
    if (std::shared_ptr<Flow> ended = std::move(current)) {
        ended->hasExited = true;
        ended->running.Stop();
    }
}

bool FlowSequence::IsIdle() const {
    auto& popups = CurrentScene().PopupManager;
    return !(popups && popups->CurrentPopup()) && current->GetFlowName() != "FTUEFlow"
           && !(isPlayerBusy && isPlayerBusy());
}

void FlowSequence::Update(float seconds) {
    Guard("[FlowSequence] Exception", [&] {
        // Busy time is not added, but idle time gathered before it is kept.
        if (!current || !IsIdle() || (timer += seconds) < secondsToComplain) return;
        // With steady frames the complaints come at about 10, 20 and 30 idle seconds, and the
        // third one ends the flow.
        timerOffset += std::exchange(timer, 0);
        std::string name = current->GetFlowName();
        Log(LogLevel::Error, fmt::format("[BootFlow]: Spending long time ({} seconds) in flow {}", timerOffset, name));
        if (timerOffset < secondsToGiveUp) return;
        Log(LogLevel::Error, fmt::format("[BootFlow]: Going on without the end of flow {}", name));
        current->Exit();
    });
}

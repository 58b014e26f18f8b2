#pragma once
// Steps that follow each other without blocking a frame: popups to show, rewards to collect, flights to wait for.
#include "base/Base.h"

class FlowSequence;

// Flags by which a flow tells the later ones of the same run what it did: "LevelledUp".
class FlowSequenceTrace {
public:
    void Add(const std::string& flag) { flags.insert(flag); }
    bool IsFlagSet(const std::string& flag) const { return flags.contains(flag); }

private:
    std::set<std::string> flags;
};

// One step.  It ends exactly once: when Run has ended, also by an exception, or when somebody calls Exit.
class Flow : public Tracked {
public:
    virtual std::string GetFlowName() const = 0;
    virtual Routine Run() = 0;
    void Exit();  // stops Run where it waits

protected:
    std::shared_ptr<FlowSequenceTrace> trace;

private:
    friend FlowSequence;
    Ref<FlowSequence> sequence;
    Routine running;
    bool hasExited = false;
};

// Runs flows one after another.  None can stop it: what a flow throws is logged and ends that flow, and one that idles
// for half a minute is left behind.
class FlowSequence : public Tracked {
public:
    ~FlowSequence() override { Stop(); }

    // A flow that cannot be made, or null, is no step.
    void AddFlow(const std::function<std::shared_ptr<Flow>()>& make);
    void RemoveFlow(const std::shared_ptr<Flow>& flow) { std::erase(flows, flow); }
    bool HasAnyFlows() const { return !flows.empty(); }  // that wait for their turn

    using Callback = std::function<void()>;
    void Start(Callback onExit = nullptr);
    void RemoveUpdate();  // ends the flow that runs, and starts no other

    std::function<bool()> isPlayerBusy;  // with a dialogue or a ceremony, say: that time does not count as idle

private:
    friend Flow;
    void OnFlowExit(const Flow& flow);
    void StartNext();
    void Stop();
    void Update(float seconds);
    bool IsIdle() const;

    std::deque<std::shared_ptr<Flow>> flows;
    std::shared_ptr<Flow> current;
    std::shared_ptr<FlowSequenceTrace> trace;
    Callback onExit;
    float timer = 0, timerOffset = 0;  // idle seconds: since the last complaint about the flow, and before that
};

#pragma once
#include "base/RandomNumberProvider.h"
#include "engine/Animator.h"
#include "game/level/LevelServices.h"

class ZorbelAnimationController;

// What Zorbel does when the state machine around it enters or leaves a state:
//   <StartAnimation state="Nervous" animationsToPlay="Level_nervous" loop="true"/>
class ZorbelStateBehaviour : public Component {
public:
    std::string state;
    virtual void OnStateEnter(Animator& /*states*/) {}
    virtual void OnStateExit(Animator& /*states*/) {}
    void Describe(Fields& fields) override { fields("state", state).Required(); }

protected:
    static int Random(int count);  // 0 to count - 1
};

// On the object of a state machine: tells the behaviours below it, in their order.
class ZorbelStates : public Component {
public:
    std::string& LastAudioKey = LevelServices::Current().lastWordsOfMascot;

    void Created() override;
    void Describe(Fields&) override {}

private:
    template<class Function> void Tell(const std::string& state, Function function);
};

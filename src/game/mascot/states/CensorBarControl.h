#pragma once
#include "ZorbelStateBehaviour.h"

// Covers his mouth while he says certain things.  It looks for what was said last, so it stands after the behaviour
// that makes the sound.
class CensorBarControl : public ZorbelStateBehaviour {
public:
    void OnStateEnter(Animator& states) override;
    void Describe(Fields& fields) override;

private:
    struct Timing : Described {
        float delay = 0, duration = 0;  // seconds; the delay counts from the end of the bar before
        void Describe(Fields& fields) override;
    };
    struct CensorControl : Described {
        std::string audioKey;
        std::vector<Timing> timings;
        void Describe(Fields& fields) override;
    };
    static Routine ShowBar(Ref<SceneObject> bar, std::vector<Timing> timings);
    std::vector<CensorControl> censors;
};

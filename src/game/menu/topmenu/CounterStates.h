#pragma once
#include "engine/Scene.h"

// What a counter of something that grows back shows in each of its states.  An object may stand in several lists.
struct CounterStates {
    using Objects = std::vector<Ref<SceneObject>>;
    Objects belowMax, atSoftMax, aboveSoftMax, infinite;

    void ShowOnly(const Objects& shown) const;
    void Describe(Fields& fields);
};

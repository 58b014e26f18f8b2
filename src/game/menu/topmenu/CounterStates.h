#pragma once
#include "engine/Scene.h"

// The objects that a counter of a regenerating resource, such as lives, shows in each state.  An object may be in
// several lists.
struct CounterStates {
    using Objects = std::vector<Ref<SceneObject>>;
    Objects belowMax, atSoftMax, aboveSoftMax, infinite;

    void ShowOnly(const Objects& shown) const;
    void Describe(Fields& fields);
};

/*
 * Switches a counter's objects so that just those of the current state are visible.
 */
#include "CounterStates.h"

void CounterStates::ShowOnly(const Objects& shown) const {
    // Membership in shown decides, so objects shared between lists stay on.
    for (const Objects* list : {&belowMax, &atSoftMax, &aboveSoftMax, &infinite})
        for (auto& object : *list) object->SetActive(std::ranges::count(shown, object) > 0);
}

void CounterStates::Describe(Fields& fields) {
    fields("belowMax", belowMax);
    fields("atSoftMax", atSoftMax);
    fields("aboveSoftMax", aboveSoftMax);
    fields("infinite", infinite);
}

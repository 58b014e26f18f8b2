/*
 * Switches a counter between four sets of objects. Visibility depends on the shown list alone, so
 * an object shared by several states stays visible whatever the order.
 */
#include "CounterStates.h"

void CounterStates::ShowOnly(const Objects& shown) const {
    for (const Objects* list : {&belowMax, &atSoftMax, &aboveSoftMax, &infinite})
        for (auto& object : *list) object->SetActive(std::ranges::contains(shown, object));
}

void CounterStates::Describe(Fields& fields) {
    fields("belowMax", belowMax);
    fields("atSoftMax", atSoftMax);
    fields("aboveSoftMax", aboveSoftMax);
    fields("infinite", infinite);
}

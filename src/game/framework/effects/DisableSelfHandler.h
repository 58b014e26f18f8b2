#pragma once
#include "engine/Scene.h"

// Lets an animation clip or a button hide its object.
class DisableSelfHandler : public Component {
public:
    void DisableSelf() { Object().SetActive(false); }
    void Describe(Fields& fields) override { fields.Operation("DisableSelf", &DisableSelfHandler::DisableSelf); }
};

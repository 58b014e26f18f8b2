#pragma once
#include "engine/Scene.h"

// Lets an animation clip destroy its object.
class DestroySelfHandler : public Component {
public:
    void DestroySelf() { Object().Destroy(); }
    void Describe(Fields& fields) override { fields.Operation("DestroySelf", &DestroySelfHandler::DestroySelf); }
};

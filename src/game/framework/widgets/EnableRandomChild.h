#pragma once
#include "engine/Scene.h"

// Activates one of several objects at random.
class EnableRandomChild : public Component {
public:
    void Created() override;
    void Describe(Fields& fields) override { fields("choices", choices).Required(); }

private:
    std::vector<Ref<SceneObject>> choices;
};

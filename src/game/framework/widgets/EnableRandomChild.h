#pragma once
#include "engine/Scene.h"

// Switches one of several objects on, chosen by chance.
class EnableRandomChild : public Component {
public:
    void Created() override;
    void Describe(Fields& fields) override { fields("choices", choices).Required(); }

private:
    std::vector<Ref<SceneObject>> choices;
};

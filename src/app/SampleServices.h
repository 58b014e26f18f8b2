#pragma once
#include "engine/Scene.h"

// Services for pages of the debug menu that are shown without a game around them.  What they keep goes with them.
class SampleServices : public Component {
public:
    SampleServices();
    ~SampleServices() override;
    void Update(float seconds) override;

private:
    struct Parts;
    std::unique_ptr<Parts> parts;
};

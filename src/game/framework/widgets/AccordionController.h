#pragma once
#include "engine/Scene.h"

// Opens and closes a fold-out, by the clips for "Open" and "!Open" of its animator.
class AccordionController : public Component {
public:
    void Toggle();
    void Describe(Fields& fields) override;

private:
    bool isOpen = false;
};

#pragma once
#include "engine/Scene.h"

// A page of the debug menu: a screen whose root is this, or a class derived from it.
class DebugMenuPage : public Component {
public:
    const std::string& GetID() const { return id; }

    virtual void OnPageOpened() {}
    virtual void OnPageClosed() {}
    void Describe(Fields& fields) override { fields("id", id); }

private:
    std::string id;  // what the menu calls it
};

#pragma once
#include "engine/Widgets.h"

// A label that may follow a live value.
class DebugMenuLabel : public Label {
public:
    std::function<std::string()> read;
    void LateUpdate(float) override {
        if (read) text = read();
    }
};

#pragma once
#include "engine/Layout.h"

// A row whose children shrink together where they would not fit.
class ShrinkingRow : public Row {
public:
    void Arrange() override;
};

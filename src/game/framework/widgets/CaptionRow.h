#pragma once
#include "engine/Layout.h"

// A row of one image and one label, which stay together in its middle. The label gets no more than the room that is
// left, so a long translation shrinks instead of overflowing. An image without a picture is left out.
class CaptionRow : public Row {
public:
    void Arrange() override;
};

#pragma once
#include "engine/Layout.h"

// A row of images and labels, which stay together in its middle. The longest label gets no more than the room that the
// rest leaves, so a long translation shrinks instead of overflowing. An image without a picture is left out.
class CaptionRow : public Row {
public:
    void Arrange() override;
};

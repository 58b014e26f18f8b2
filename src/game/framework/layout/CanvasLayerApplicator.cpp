/*
 * Sets its object's drawing order once, unless the layer is Default.
 */
#include "CanvasLayerApplicator.h"

void CanvasLayerApplicator::Created() {
    static constexpr int orders[] = {0, 10002, 10001};
    if (layer != UILayers::Default) Object().order = orders[int(layer)];
}

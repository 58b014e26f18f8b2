/*
 * Shifts the children against the layer's movement, adding only the change since the last frame.
 */
#include "ParallaxLayer.h"

#include "engine/Engine.h"

void ParallaxLayer::LateUpdate(float) {
    // With a distance of 0.25 and the layer 400 to the right, the children are moved 100 to the
    // left.
    float wanted = (Engine::Current().Root().Bounds().Center().x - Object().Position().x) * distance;
    if (wanted == lag) return;
    for (SceneObject* child : Object().Children()) child->x += wanted - lag;
    lag = wanted;
}

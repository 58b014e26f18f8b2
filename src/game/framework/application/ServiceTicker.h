#pragma once
#include "engine/Engine.h"
#include "packages/services/ServiceManager.h"

// Ticks all services once a frame, as a callback of the UpdateController.
struct ServiceTicker {
    void Tick() { ServiceManager::Update(Engine::Current().delta); }
};

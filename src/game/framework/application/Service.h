#pragma once
#include "packages/services/ServiceManager.h"

// Base of the game's own services: they hear when the player leaves the application and comes back.
class Service : public IService {
public:
    Service();
    virtual void OnApplicationDidEnterBackground() {}
    virtual void OnApplicationDidEnterForeground() {}
};

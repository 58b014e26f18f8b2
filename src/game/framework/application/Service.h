#pragma once
#include "packages/services/ServiceManager.h"

// Base of the game's own services, which are told when the application is paused and resumed.
class Service : public IService {
public:
    Service();
    virtual void OnApplicationDidEnterBackground() {}
    virtual void OnApplicationDidEnterForeground() {}
};

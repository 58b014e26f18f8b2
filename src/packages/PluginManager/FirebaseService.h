#pragma once
#include "packages/services/ServiceManager.h"

// Starts the library that several services of one maker share, and tells them when it is ready.
class IFirebaseProvider : public Tracked {
public:
    Event<> OnSDKInitialised;
    virtual bool IsInitialised() const = 0;
    virtual void Initialize() = 0;
};

// Where there is no such library, nobody has to wait for it.
class DummyProvider : public IFirebaseProvider {
public:
    bool IsInitialised() const override { return true; }
    void Initialize() override { OnSDKInitialised.Raise(); }
};

class FirebaseService : public IService {
public:
    explicit FirebaseService(IFirebaseProvider& provider) : provider(provider) { provider.Initialize(); }
    bool Initialised() const { return provider.IsInitialised(); }
    Event<>& OnSDKInitialised() { return provider.OnSDKInitialised; }  // for who finds it not initialised

private:
    IFirebaseProvider& provider;
};

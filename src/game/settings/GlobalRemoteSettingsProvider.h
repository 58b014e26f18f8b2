#pragma once
#include "packages/RemoteSettingsService/RemoteSettingsService.h"

// How features read their settings.  A feature takes a copy of its model when it is set up, and a new one on
// OnRemoteSettingsUpdated; in between it reads only its copy.
class GlobalRemoteSettingsProvider : public Tracked {
public:
    explicit GlobalRemoteSettingsProvider(RemoteSettingsService& service)
        : OnRemoteSettingsUpdated(service.OnRemoteSettingsUpdated),
          remoteSettingsService(service) {}

    Event<>& OnRemoteSettingsUpdated;
    template<class T> T GetDataModelCopy() const { return remoteSettingsService.GetDataModelCopy<T>(); }
    template<class T> std::optional<T> TryGetDataModelCopy() const {
        return remoteSettingsService.TryGetDataModelCopy<T>();
    }

    // Until it does, what runs in the player's save is not over because no setting names it.
    bool HoldsServedBlocks() const { return remoteSettingsService.HoldsServedBlocks(); }

    // All models as they are now, for a scene in which a refresh must change nothing.
    RemoteSettingsService::Store Snapshot() const { return remoteSettingsService.GetSettingsDataModelProviderCopy(); }

private:
    const RemoteSettingsService& remoteSettingsService;
};

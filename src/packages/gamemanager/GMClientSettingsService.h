#pragma once
#include "ServiceBase.h"
#include "packages/serialisation/Serialisation.h"

// Fetches a named block of settings from the game server, as a record of the caller's choice.
class GMClientSettingsService {
public:
    GMClientSettingsService(Ref<ServiceBase> serviceBase, Ref<IOnlineAuthenticator> onlineAuthenticator)
        : serviceBase(serviceBase),
          onlineAuthenticator(onlineAuthenticator) {}

    Event<bool, bool> OnGet;  // whether the answer was an error, and whether that is an ordinary answer

    // Nothing when offline or when the server has no such block.  Throws DataError for one that is no T.
    template<class T> Task<std::optional<T>> Get(std::string settingsId, std::optional<int> version = {}) {
        Json data = co_await GetData(std::move(settingsId), version);
        if (data.is_null()) co_return std::nullopt;
        co_return Deserialize<T>(data);
    }

private:
    Task<Json> GetData(std::string settingsId, std::optional<int> version);  // null for nothing

    Ref<ServiceBase> serviceBase;
    Ref<IOnlineAuthenticator> onlineAuthenticator;
};

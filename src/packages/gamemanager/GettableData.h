#pragma once
#include "GmTypes.h"
#include "IPlayerClient.h"
#include "ServiceBase.h"
#include "UrlEncoder.h"

// A text that the game server hands out: asked for after the login until it has come, then kept.
class GettableData : public IPlayerClient {
public:
    GettableData(Ref<ServiceBase> serviceBase, Ref<IOnlineAuthenticator> onlineAuthenticator)
        : serviceBase(serviceBase),
          onlineAuthenticator(onlineAuthenticator) {}
    const std::string& Data() const { return data; }  // empty when it is not known
    Task<> Refresh() override;

protected:
    virtual Task<std::string> GetContent() = 0;
    template<class Model> Task<Model> Get(const char* path) {
        return serviceBase->PerformOnline<Model>(
            onlineAuthenticator,
            {.Url = serviceBase->HttpDomain() + "/player-summary/" + UrlEncode(onlineAuthenticator->Id()) + path,
             .Auth = AuthType::SessionAuth,
             .AcceptHeader = {Model::AcceptHeader}});
    }
    std::string data;

private:
    Ref<ServiceBase> serviceBase;
    Ref<IOnlineAuthenticator> onlineAuthenticator;
};

// The key with which this player's tokens are encrypted.
class GmSecretService : public GettableData {
public:
    using GettableData::GettableData;
    void Invalidate() override { data.clear(); }

private:
    Task<std::string> GetContent() override;
};

// Where the terms and the privacy policy can be read; the same for all players.
class GmConsentUrlService : public GettableData {
public:
    using GettableData::GettableData;

private:
    Task<std::string> GetContent() override;
};

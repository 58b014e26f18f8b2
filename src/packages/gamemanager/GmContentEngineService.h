#pragma once
#include "ContentEngineResponses.h"
#include "ServiceBase.h"

// Reads what the game server offers the player: the index, whose links lead to events and configurations, which link to
// more.  Offline, every operation answers with an error and makes no call.
class GmContentEngineService {
public:
    GmContentEngineService(Ref<ServiceBase> serviceBase, Ref<IOnlineAuthenticator> onlineAuthenticator,
                           const GMConfig& gameManagerConfig)
        : serviceBase(serviceBase),
          onlineAuthenticator(onlineAuthenticator),
          gameManagerConfig(gameManagerConfig) {}

    Task<ContentEngineResponse> GetContent();
    // `acceptedTypes`: the media types of the events that the game knows, joined by commas.
    Task<EventContentResponse> GetEventContent(std::string link, std::string acceptedTypes);
    Task<EventPlayerDataResponse> GetPlayerData(std::string link);
    Task<OTAContentResponse> GetOTAContent(std::string link);
    Task<bool> PutEventTerminated(DateTime terminatedAt, bool hasCompletedEvent, std::string link);

    Task<EventRewardsResponse> GetEventRewards(std::string link);
    Task<EventRewardResponse> GetEventReward(std::string link);
    Task<EventGoalsResponse> GetEventGoals(std::string link);
    Task<EventGoalResponse> GetEventGoal(std::string link);
    Task<EventTiersResponse> GetEventTiers(std::string link);
    Task<EventTierResponse> GetEventTier(std::string link);

private:
    template<class T> Task<T> Get(RouteKeys key, std::string link);

    Ref<ServiceBase> serviceBase;
    Ref<IOnlineAuthenticator> onlineAuthenticator;
    const GMConfig& gameManagerConfig;
};

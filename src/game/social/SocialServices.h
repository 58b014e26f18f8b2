#pragma once
#include "TypedText.h"
#include "packages/services/ServiceManager.h"

class ClanBadgesData;
class ClanController;
class ClanFlow;
class MetaRegionsConfig;
class MuteService;
class OwnClan;
class Player;
class PlayerProfileManager;
class RandomisedNamesConfig;
struct ClanDataModel;
struct ServerPlayerProfile;

// What the screens of profiles and clans share.  Their start-up steps fill it.
struct SocialServices : IService {
    static SocialServices& Current() { return *ServiceManager::Get<SocialServices>(); }

    Ref<ClanController> clans;
    Ref<ClanFlow> clanFlow;
    Ref<const ClanBadgesData> badges;
    Ref<const OwnClan> ownClan;
    Ref<MuteService> mutes;
    Ref<PlayerProfileManager> profile;
    Ref<const MetaRegionsConfig> regions;
    Ref<const RandomisedNamesConfig> names;
    Ref<Player> player;
    TypedText texts;

    std::function<bool()> isConnecting = [] { return false; };  // the login is still under way
    std::function<void()> reconnect = [] {};
    std::function<void(const ServerPlayerProfile&)> reportPlayer;  // null: there is no button for it
    std::function<void(const ClanDataModel&)> reportClan;
    std::function<int()> openLifeRequests = [] { return 0; };  // of the clan, for the number on its tab
};

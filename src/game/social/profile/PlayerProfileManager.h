#pragma once
#include "MetaRegionsConfig.h"
#include "PlayerAvatars.h"
#include "RandomisedNamesConfig.h"
#include "game/hub/IMetaGameFeature.h"
#include "game/save/models/social/ServerPlayerProfile.h"
#include "packages/gamemanager/GMPlayerProfileService.h"

class AgeGateService;
class ClanLeaderboardService;
class OwnClan;
class PlayerLeaderboardService;

// The player's public profile: what others see of him on leaderboards, in clans and in the chat.  The server has a
// copy, and others may write to it, so each upload first takes what is newer there.  The setters do not save: their
// callers do.
class PlayerProfileManager : public IMetaGameFeature {
public:
    using Scores = std::map<std::string, int>;
    struct Surroundings {
        GMPlayerProfileService& server;
        IOnlineAuthenticator& login;
        Player& player;
        AgeGateService& ages;
        OwnClan& clan;
        const AvatarConfig& catalogue;
        const RandomisedNamesConfig& names;
        PlayerLeaderboardService& playerBoards;
        ClanLeaderboardService& clanBoards;
        std::function<int()> playerLevel;
        std::function<bool()> isSaveOnItsWay;  // another device may have come further
    };
    explicit PlayerProfileManager(Surroundings surroundings);
    Task<> Init() override;

    PlayerAvatars Avatars;

    // ---- The profile ----
    const ServerPlayerProfile& Profile() const { return profile; }
    const std::string& GetPlayerName() const { return profile.displayName; }
    std::string GetPlayerIcon() const { return PictureOf(profile.icon); }  // a picture
    std::string PictureOf(const std::string& icon) const { return catalogue.PictureOf(icon); }
    std::string LockedPictureOf(const std::string& icon) const { return catalogue.LockedPictureOf(icon); }
    void SetPlayerName(const std::string& name);
    void SetPlayerIcon(const std::string& icon);
    void ChoosePlayerIcon(const std::string& icon);                 // as the player does
    void SetRecipeMasteryLevels(const std::array<int, 4>& medals);  // and saves
    Event<> OnPlayerNameChanged, OnPlayerIconChanged;
    Event<> OnPlayerIconChosen;  // another one, by the player himself

    // The same seed gives the same name and face on every device.
    ServerPlayerProfile GetRandomServerPlayerProfile(int seed) const;

    // ---- The server ----
    void Save();
    Task<> SavePlayerProfileTask() { return Sync(true); }
    Task<> RunSyncTask() { return Sync(false); }  // only takes what is newer on the server

    struct Boards {
        bool players = true, clans = true;
    };
    // Brings the level values up to date, uploads profile and scores, and then has these boards refreshed.  While the
    // server's save is on its way, all of it waits for a later try.
    Task<> SyncValuesTask(Boards boards);
    void SyncValues() { (void)SyncValuesTask({}); }

    // ---- For later features ----
    struct League {
        std::int64_t start = 0, duration = 0;
        int progress = 0;
    };
    std::function<std::optional<League>()> runningLeague = [] { return std::optional<League>(); };
    std::function<void(Scores&)> addEventScores = [](Scores&) {};

    void SetTrophyValue();  // from the running league
    int GetTrophyValue();   // those of an earlier league are dropped

private:
    void CheckToRandomisePlayerName(int age);
    void SetClanData();
    void TakeUpPlayer();
    Task<> Sync(bool uploads);
    Task<> SyncWhileWanted();
    Task<bool> Load();  // false: what the server has is not known
    void Merge(const ServerPlayerProfile& server);

    GMPlayerProfileService& server;
    IOnlineAuthenticator& login;
    Player& player;
    OwnClan& clan;
    const AvatarConfig& catalogue;
    const RandomisedNamesConfig& names;
    PlayerLeaderboardService& playerBoards;
    ClanLeaderboardService& clanBoards;
    const std::function<int()> playerLevel;
    const std::function<bool()> isSaveOnItsWay;

    ServerPlayerProfile profile;
    std::string profileOwner;  // the player whose profile it is; "" before the first login
    Task<> syncing;
    bool isLoadWanted = false, isUploadWanted = false;
};

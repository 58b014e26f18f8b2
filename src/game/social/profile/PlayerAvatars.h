#pragma once
#include "AvatarConfig.h"
#include "game/economy/rewards/RewardServices.h"

class Player;
struct LocalPlayerProfile;
struct ServerPlayerProfile;

// The avatars that the player has unlocked and seen, which are part of the save.  One more comes with every few player
// levels, and rewards may bring others.  Whoever changes something here saves it.
class PlayerAvatars : public IRewardAvatars {
public:
    PlayerAvatars(const AvatarConfig& catalogue, const Player& player, const ServerPlayerProfile& publicProfile)
        : catalogue(catalogue),
          player(player),
          publicProfile(publicProfile) {}

    std::function<bool()> unlocksByLevel = [] { return true; };  // tutorials may keep it from a group of players
    Event<const std::string&> OnIconRejected;                    // the player may no longer use his own: takes this one

    // ---- Unlocking ----
    bool IsAvatarUnlocked(const std::string& id) const;
    std::vector<Avatar> GetOrderedAvatars() const;
    int GetNumberOfUnlockedPlayerLevelAvatars() const;
    std::optional<int> GetPlayerLevelOfNextAvatarUnlock() const;
    bool WasPlayerLevelAvatarUnlocked(int playerLevel) const override;  // by that very level
    bool TryUnlockAvatar(int playerLevel, bool isHeldBack) override;
    void UnlockAvatar(const std::string& avatarId) override;
    void UnlockAllAvatars();  // for testers
    std::string PictureOfAvatar(const std::string& avatarId) const override;

    // ---- Seeing ----
    int GetNumberOfUnseenAvatars() const override;
    bool HasAvatarBeenSeen(const std::string& id) const;
    void SetSeen(const std::string& id);
    bool AllAvatarsSeen();  // false: they were already
    void ResetUnseenAvatarBlock();

    // ---- For testers, around a new history of levels ----
    void ResetPlayerProfile() override;
    void ValidatePlayerProfile() override;

private:
    LocalPlayerProfile& Record() const;
    const Avatar* NextLocked() const;

    const AvatarConfig& catalogue;
    const Player& player;
    const ServerPlayerProfile& publicProfile;
    int unseenAvatarBlock = 0;  // so many of the unseen ones are not counted yet
};

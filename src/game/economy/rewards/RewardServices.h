#pragma once
#include "game/menu/MenuServices.h"
#include "game/records/Reward.h"

class RewardPayoutCollectionHelper;

// What rewards need from the player's profile.
class IRewardAvatars : public Tracked {
public:
    virtual bool TryUnlockAvatar(int playerLevel, bool countsAsUnseen) = 0;  // those up to that level; false: none new
    virtual void UnlockAvatar(const std::string& avatarId) = 0;  // empty: the next of the player levels.  No save
    virtual bool WasPlayerLevelAvatarUnlocked(int playerLevel) const = 0;
    virtual std::string PictureOfAvatar(const std::string& avatarId) const = 0;
    virtual void ResetPlayerProfile() = 0;
    virtual void ValidatePlayerProfile() = 0;
};

// What rewards ask and tell the guidance of new players and the mascot.
class IRewardTutorials : public Tracked {
public:
    // Keeps the rewards whose items, with those of the ad reward, the player has unlocked.
    virtual std::vector<const Reward*> FilterBlockedRewards(std::vector<const Reward*> rewards) const = 0;
    virtual void TryFireFTUEAnalytic(const std::string& step) = 0;
    virtual void OnZorbelsGiftClaimed() = 0;
    virtual void OnPlayerLevelUp(bool hasUnlockedAvatar) = 0;
};

// What rewards and hampers need from the rest of the game.  The start-up fills the slots; the last three are optional.
struct RewardServices : Tracked {
    static RewardServices& Current();  // of the running game
    explicit RewardServices(MenuServices& menu) : menu(menu) {}

    MenuServices& menu;  // the player and the ads
    Ref<RewardPayoutCollectionHelper> payouts;

    Ref<IRewardAvatars> avatars;
    Ref<IRewardTutorials> tutorials;
    std::function<bool()> isPlayingMiniGame;
};

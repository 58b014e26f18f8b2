#pragma once
#include "game/menu/MenuServices.h"
#include "game/records/Reward.h"

class RewardManager;
class RewardPayoutCollectionHelper;
class XPManager;

// What rewards, the inbox and the home page need from the player's profile.
class IRewardAvatars : public Tracked {
public:
    // Unlocks the avatars of all player levels up to this one.  Returns whether any of them was new.  One that is held
    // back does not count as unseen yet.
    virtual bool TryUnlockAvatar(int playerLevel, bool isHeldBack) = 0;
    // An empty id means the first player-level avatar that is still locked.  The caller saves.
    virtual void UnlockAvatar(const std::string& avatarId) = 0;
    virtual bool WasPlayerLevelAvatarUnlocked(int playerLevel) const = 0;
    virtual std::string PictureOfAvatar(const std::string& avatarId) const = 0;  // a default for an unknown id
    virtual int GetNumberOfUnseenAvatars() const = 0;                            // unlocked, and not looked at yet
    Event<> OnUnseenAvatarsChanged;
    virtual void ResetPlayerProfile() = 0;
    virtual void ValidatePlayerProfile() = 0;
};

// What rewards need from the tutorials.
class IRewardTutorials {
public:
    virtual ~IRewardTutorials() = default;
    // Keeps the rewards whose items, with those of the ad reward, the player has unlocked.
    virtual std::vector<const Reward*> FilterBlockedRewards(std::vector<const Reward*> rewards) const = 0;
};

// What rewards and hampers need from the rest of the game.  The start-up fills the slots; the last three are optional.
struct RewardServices : Tracked {
    static RewardServices& Current();  // of the running game
    explicit RewardServices(MenuServices& menu) : menu(menu) {}

    MenuServices& menu;  // the player and the ads
    Ref<RewardManager> rewards;
    Ref<RewardPayoutCollectionHelper> payouts;
    Ref<XPManager> experience;

    Ref<IRewardAvatars> avatars;
    Ref<IRewardTutorials> tutorials;
    std::function<bool()> isPlayingMiniGame;
};

#pragma once
#include "WelcomeBackGiftSettingsModel.h"
#include "game/economy/rewards/RewardServices.h"
#include "game/hub/IMetaGameFeature.h"
#include "game/save/models/events/WelcomeBackGiftsSaveData.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "game/settings/IFeatureFlags.h"
#include "game/settings/targeting/IPlayerFacts.h"
#include "game/settings/targeting/IValidationCriteria.h"

// A gift for a player who comes back after some days.  The first one of the settings whose rules fit is due, at most
// one in a run of the game.  The rules count from the last moment on the home screen.
class WelcomeBackGiftController : public IMetaGameFeature {
public:
    struct Surroundings {
        RewardServices& rewards;
        GlobalRemoteSettingsProvider& remoteSettings;
        const IFeatureFlags& flags;
        const IPlayerFacts& facts;
        std::function<DateTime()> endOfLastSession;
    };
    explicit WelcomeBackGiftController(const Surroundings& game);
    Task<> Init() override;

    std::optional<WelcomeBackGiftModel> TryGetGift();
    // Pays the gift and holds it back: the caller flies or releases it.  False: there is nothing to show.
    bool ClaimGift(const WelcomeBackGiftModel& gift, const std::string& context);

    void NoteMainMenuSeen();  // the player leaves the home screen, or the game on it
    DateTime GetLastTimeSeenMainMenu() const { return Data().LastSceneMainMenuDate; }
    const WelcomeBackGiftSettingsModel& Settings() const { return settings; }
    bool QualifiesForGifts() const;  // and for the notifications about them
    void DebugAllowAnotherGift() { claimedGiftId.clear(); }

private:
    void UpdateSettings();
    WelcomeBackGiftsSaveData& Data() const;
    void Save();

    const Surroundings game;
    WelcomeBackGiftSettingsModel settings;
    std::vector<std::shared_ptr<const IValidationCriteria>> rules;  // one for each gift
    std::string claimedGiftId;                                      // in this run
};

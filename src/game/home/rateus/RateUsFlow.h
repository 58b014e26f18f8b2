#pragma once
#include "RateUsPopup.h"
#include "game/level/services/IRateUs.h"
#include "game/menu/services/IHomeListener.h"
#include "game/save/Player.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"

// Decides when the player is asked to rate the game, and acts on the answer.  Winning one of the fixed levels makes the
// question due, and any answer holds it back for a while.
class RateUsFlow : public IRateUs, public IHomeListener {
public:
    RateUsFlow(Player& player, const GlobalRemoteSettingsProvider& remoteSettings)
        : player(player),
          remoteSettings(remoteSettings) {}

    bool IsAFixedLevelToShow() const override;
    void SetShouldShowRating() override;
    void TryShowFlow();
    void OnHomeIdle() override;

    std::function<void()> openStorePage = [] {};
    std::function<void()> showSupportConversation = [] {};
    std::function<bool()> isFurnishing = [] { return false; };  // then no second popup follows

private:
    void Show(RateUsPopupState state);
    void OnAnswered(RateUsAnswer answer);
    void Report(const std::string& pressedContext) const;

    Player& player;
    const GlobalRemoteSettingsProvider& remoteSettings;
    RateUsPopupState shownState{};
};

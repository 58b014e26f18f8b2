#pragma once
#include "game/framework/popups/AbstractPopupWithSignInPanel.h"
#include "game/menu/DifficultyTheme.h"
#include "game/menu/IPlayerLivesController.h"

class Label;
class Particles;

// The last screen of a lost level: try again, with boosts for an ad, or leave.
class LevelLostPopup : public AbstractPopupWithSignInPanel, public IDifficultyThemablePopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/LevelLostPopup";
    Event<> RetryPressed, LeavePressed;  // it closes
    Event<> AdPressed;                   // it stays
    bool isBusyWithAd = false;           // takes no other choice

    struct Loss {
        bool shouldShowBrokenHeartAnim = true;  // else it is broken already
        Ref<IPlayerLivesController> lives;      // none: the level has cost none
    };
    void Setup(const Loss& loss);

    void Show() override;
    void Update(float) override;
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    void PrepareAds();
    void ApplySideMapSkin();
    bool HasLives(PlayerLivesMode state) const;
    void SetHeartTrigger(const std::string& trigger);
    void UpdateInfiniteLivesTimer();
    Routine FadeTimer(float duration);

    bool IsDecided() const { return IsClosing() || isBusyWithAd; }
    void PrimaryButtonCallback();
    void SecondaryButtonCallback();
    void OnWatchAdButtonPressed();

    Ref<Label> titleTextWithAd, timerText;
    std::string titleTextLocKey;
    std::vector<Ref<::Animator>> heartBrokenAnimPrefabs;
    Ref<SceneObject> timerContainer, advertButton, multiplierRewardTagView, attemptPanelContainer;
    Ref<Image> livesImage, brokenLivesImage;
    Ref<Particles> livesParticleSystemRenderer;

    Loss loss;
    bool isTimerRunning = false;
};

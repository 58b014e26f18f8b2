#pragma once
#include "game/framework/popups/AbstractPopupWithSignInPanel.h"
#include "game/menu/DifficultyTheme.h"
#include "game/menu/IPlayerLivesController.h"

class Label;
class Particles;
struct LevelAccountData;

// The last screen of a lost level: try again, with boosts for an ad, or leave.  The choice sends the level's account.
class LevelLostPopup : public AbstractPopupWithSignInPanel, public IDifficultyThemablePopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/LevelLostPopup";
    Event<> OnOutOfLives;  // the player would watch the ad, but could not play after it; the popup closes

    LevelLostPopup& SetPrimaryButtonAction(std::function<void()> retry);
    LevelLostPopup& SetSecondaryButtonAction(std::function<void()> leave);
    struct Loss {
        bool shouldShowBrokenHeartAnim = true;  // else it is broken already
        bool isLevelAutoPlayable = false;
        Ref<IPlayerLivesController> lives;  // none: the level has cost none
        LevelAccountData* account = nullptr;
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
    Task<> WatchAd();
    void SendAccount(bool isRetry);

    Ref<Label> titleTextWithAd, timerText;
    std::string titleTextLocKey;
    std::vector<Ref<::Animator>> heartBrokenAnimPrefabs;
    Ref<SceneObject> timerContainer, advertButton, multiplierRewardTagView, attemptPanelContainer;
    Ref<Image> livesImage, brokenLivesImage;
    Ref<Particles> livesParticleSystemRenderer;

    std::function<void()> primaryAction, secondaryAction;
    Loss loss;
    bool isTimerRunning = false, isBusyWithAd = false;
};

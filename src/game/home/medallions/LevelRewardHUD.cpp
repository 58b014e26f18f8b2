/*
 * Keeps a ring, a label and an animation in step with the level reward. Setup derives all three
 * from the reward manager and can be repeated at any time; it runs when the medallion is enabled,
 * when new save data arrives and when a hamper reveals its rewards. MoveTo and OnLevelUp are the
 * animated way for callers who present progress, and a pending callback of MoveTo marks that such
 * a fill is under way.
 */
#include "LevelRewardHUD.h"

#include "engine/Animator.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/economy/hampers/LevelRewardHamperPopup.h"
#include "game/economy/hampers/LevelRewardPopup.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/economy/rewards/RewardServices.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/themes/ThemeManager.h"
#include "game/level/LevelServices.h"
#include "game/match/LevelLibrary.h"
#include "game/menu/HomeServices.h"
#include "game/save/Player.h"

// In the Chef League no new level is reached, and its medallion stands in this place.  So home has to present a gift
// that was still waiting here.
void LevelRewardHUD::ShowOutsideLeague() {
    const bool isLeague = HomeServices::Current().IsLeagueShowing();
    Object().SetActive(!isLeague);
    if (!isLeague) return;
    RewardManager& rewards = *RewardServices::Current().rewards;
    if (auto waiting = rewards.GetUnredeemedReward(RewardType::eLevelReward)) rewards.ReleaseOwnership(*waiting);
}

// A merge may bring a gift from another device, or find that it was opened there.
void LevelRewardHUD::Created() {
    if (auto& themes = Project().ThemeManager) themes->OnThemeChanged.Add(this, &LevelRewardHUD::ShowOutsideLeague);
    ShowOutsideLeague();
    Project().Player->Models.OnNewDataModelsSet.Add(this, [this] {
        // While a fill still owes its callback, Setup would set the ring to its final amount in
        // the middle of the movement.
        if (!onFillComplete) Setup();
    });
}

void LevelRewardHUD::Enabled() {
    // Removed first because the component can be enabled many times, and a second subscription
    // would report each fill twice.
    progressBar->OnFillComplete.Remove(this, &LevelRewardHUD::OnFillComplete);
    progressBar->OnFillComplete.Add(this, &LevelRewardHUD::OnFillComplete);
    Setup();
}

void LevelRewardHUD::Setup() {
    // Nothing is lost by leaving here, since Enabled calls this again when the medallion comes
    // back.
    if (!IsActive()) return;
    const RewardManager& rewards = *RewardServices::Current().rewards;
    progressBar->ToggleParticleEmission(false, false);
    if (rewards.HasUnredeemedLevelReward()) {
        progressBar->SetFillAmount(1);
        unlockLevelText->LocaliseWithKey(openLocKey, {});
        return animator->Play(attractAnimation);
    }
    const auto way = rewards.GetLevelRewardProgress(rewards.LevelRewardProgression());
    progressBar->SetFillAmount(way.progress);
    // The reward comes on reaching a level, so the one to win is the level before. With
    // nextRewardLevel 11 the label says 10; a library of 10 levels still has that one, while with
    // 9 levels the other text is shown, unless the league is.
    const int levelToWin = way.nextRewardLevel - 1;
    if (levelToWin > LevelServices::Current().levels.Library().GetLevelCount()
        && !HomeServices::Current().IsLeagueShowing())
        unlockLevelText->LocaliseWithKey(beyondLastLevelLocKey, {});
    else
        unlockLevelText->LocaliseWithKey(unlockLevelLocKey, {levelToWin});
    animator->Play(idleAnimation);
}

void LevelRewardHUD::MoveTo(float progress, std::function<void()> callback) {
    // Has to come before the new callback is stored, or that one would be called at once instead
    // of the overtaken one.
    OnFillComplete();  // of a fill that this one overtakes
    onFillComplete = std::move(callback);
    progressBar->MoveTo(progress, 1);
}

void LevelRewardHUD::OnFillComplete() {
    // The member is emptied before the call, so a callback may start another MoveTo and the
    // callback it stores there survives.
    if (auto callback = std::exchange(onFillComplete, nullptr)) callback();
}

void LevelRewardHUD::OnLevelUp() {
    unlockLevelText->LocaliseWithKey(openLocKey, {});
    animator->Play(triggerAnimation);
    Engine::Current().sounds.Play(triggerSound);
}

// Only builds the popup and leaves the opening to the caller. Setup is subscribed to the reveal,
// so the medallion turns from the waiting gift to the way to the next one.
Ref<AbstractPopupController> LevelRewardHUD::CreateHamperPopup(int rewardId) {
    auto popup = LoadScreen<LevelRewardHamperPopup>(LevelRewardHamperPopup::PopupPath);
    popup->SetupReward(rewardId);
    popup->OnRevealRewards.Add(this, &LevelRewardHUD::Setup);
    return popup;
}

void LevelRewardHUD::OnClicked() {
    if (!HomeServices::Current().TakesPresses()) return;
    if (auto rewardId = RewardServices::Current().rewards->GetUnredeemedReward(RewardType::eLevelReward))
        CurrentScene().PopupManager->Open(CreateHamperPopup(*rewardId));
    else
        CurrentScene().PopupManager->Open<LevelRewardPopup>();
}

void LevelRewardHUD::Describe(Fields& fields) {
    fields("unlockLevelText", unlockLevelText).Required();
    fields("unlockLevelLocKey", unlockLevelLocKey).Required();
    fields("beyondLastLevelLocKey", beyondLastLevelLocKey).Required();
    fields("openLocKey", openLocKey).Required();
    fields("animator", animator).Required();
    fields("idleAnimation", idleAnimation);
    fields("triggerAnimation", triggerAnimation);
    fields("attractAnimation", attractAnimation);
    fields("triggerSound", triggerSound);
    fields("progressBar", progressBar).Required();
    fields.Operation("OnClicked", &LevelRewardHUD::OnClicked).Required();
}

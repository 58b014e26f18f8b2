/*
 * Puts a level-up in front of the usual hamper flow. On first show the label is set to the level
 * before the new one; the intro then holds the main view invisible until the number has changed,
 * and only afterwards drops the hamper. Opening the box fades the intro view away.
 */
#include "PlayerLevelHamperPopup.h"

#include "game/economy/rewards/XPManager.h"
#include "game/framework/Refs.h"
#include "game/hub/MetaGameHandler.h"

PlayerLevelHamperPopup::PlayerLevelHamperPopup()
    : RewardHamperPopup({RewardType::ePlayerXP, AdPlacements::RewardedLevelUp, "level_up", "XPGiftTapOpen",
                         /*alwaysRequestsAd=*/true}) {
    AllowAutoClose = false;
}

void PlayerLevelHamperPopup::OnFirstShow() {
    const RewardServices& services = RewardServices::Current();
    Ref<XPManager> experience = services.experience;
    const int level = experience ? experience->GetUserLevel() : 1;
    // The label shows one level less at first: level 7 starts at 6, and level 1 is raised to 2 so
    // that it starts at 1, not 0.
    playerLevelLabel->Setup(std::max(level, 2));  // a sample is shown to players of level 1, too
    if (auto& mascot = services.menu.dialogueConditions; mascot && services.avatars)  // the hamper may bring an avatar
        mascot->OnPlayerLevelUp(BringsAvatar() || services.avatars->WasPlayerLevelAvatarUnlocked(level));
    PlaySoundEffect(playerLevelChangeAudioEvent);
}

Routine PlayerLevelHamperPopup::PlayIntro() {
    mainView->alpha = 0;
    co_await Seconds(playerLevelChangeDelay);
    co_await playerLevelLabel->ChangeToLevelIndex();
    // Started before the fade is awaited, so the hamper drops while the main view appears.
    hamper->PlayAppearAnimation();
    co_await FadeHamperPart(mainView, 1, mainViewFadeInTimeDuration);
}

void PlayerLevelHamperPopup::OnOpened() {
    StartRoutine(FadeHamperPart(introView, 0, introViewFadeOutDuration));
    if (BringsAvatar()) TellFunnel("AvatarUnlockedPopup");
}

void PlayerLevelHamperPopup::Describe(Fields& fields) {
    RewardHamperPopup::Describe(fields);
    fields("introView", introView).Required();
    fields("mainView", mainView).Required();
    fields("introViewFadeOutDuration", introViewFadeOutDuration);
    fields("mainViewFadeInTimeDuration", mainViewFadeInTimeDuration);
    fields("playerLevelLabel", playerLevelLabel).Required();
    fields("playerLevelChangeDelay", playerLevelChangeDelay);
    fields("playerLevelChangeAudioEvent", playerLevelChangeAudioEvent);
}

/*
 * Unlinks social accounts in a loop that survives failures. An age below 13 sets the mark in the
 * player's model, and both that and a change of data models lead to TryToUnlinkUser, which lets
 * one loop run at a time. The loop ends when the current player's mark is cleared.
 */
#include "SocialUnlinkerForUnderageUser.h"

#include "PlayerAgeGateModel.h"

SocialUnlinkerForUnderageUser::SocialUnlinkerForUnderageUser(Player& player, AgeGateService& ages)
    : player(player),
      ages(ages) {
    ages.OnAgeSet.Add(this, &SocialUnlinkerForUnderageUser::HandleSocialLinkingForUserOfAge);
    player.Models.OnNewDataModelsSet.Add(this, &SocialUnlinkerForUnderageUser::TryToUnlinkUser);
}

void SocialUnlinkerForUnderageUser::HandleSocialLinkingForUserOfAge() {
    if (ages.HasReachedAgeOfConsent(GateType::COPPA_Over13)) return;
    player.Model<PlayerAgeGateModel>()->ShouldUnlinkSocials = true;
    TryToUnlinkUser();
}

void SocialUnlinkerForUnderageUser::TryToUnlinkUser() {
    // Without `unlink` nothing starts, but the mark stays in the model for a later call.
    if (unlink && running.IsEnded()) running = Run();
}

// Each round looks at the player of that moment: after a change of account it is another one.
Task<> SocialUnlinkerForUnderageUser::Run() {
    constexpr double secondsBetweenTries = 5;
    while (player.Model<PlayerAgeGateModel>()->ShouldUnlinkSocials) {
        // Kept across the wait because the models may be replaced meanwhile: the mark is cleared
        // on the model that was asked about, not on its successor.
        auto asked = player.Model<PlayerAgeGateModel>();
        bool isDone = co_await unlink();
        if (isDone && asked) {
            asked->ShouldUnlinkSocials = false;
            player.RequestWriteProgressSaveDataToExternal("Social accounts of a child", {.forceOfflineSave = true});
        } else
            co_await Seconds(secondsBetweenTries);
    }
}

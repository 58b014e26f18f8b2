/*
 * Shows one player's profile, with controls that depend on whose it is. The player's own goes
 * through SetupLocal, which takes live data and the editing part of the base class; another's goes
 * through SetProfile, which sets up muting, reporting and the clan leader's buttons. Both fill
 * shown first, since ShowFacts and the button handlers read from it, and both end in ShowFacts.
 * The static openers set the popup up before they hand it to the PopupManager.
 */
#include "PlayerProfilePopup.h"

#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/kitchen/recipes/RecipeModel.h"
#include "game/save/Player.h"
#include "game/social/clans/ClanController.h"
#include "game/social/clans/popups/ClanTexts.h"
#include "game/social/clans/popups/PlayerInfoClanActionConfirmationPopup.h"
#include "game/social/profile/PlayerProfileManager.h"
#include "packages/profanityfilterservice/MuteService.h"

Ref<PlayerProfilePopup> PlayerProfilePopup::CreateOwn() {
    auto popup = LoadScreen<PlayerProfilePopup>(PopupPath);
    popup->SetupLocal();
    return popup;
}

Ref<PlayerProfilePopup> PlayerProfilePopup::Open(const ServerPlayerProfile& profile, bool isMember) {
    // The id decides, not the caller: a player who picks himself from a table gets the editable
    // form, and the profile passed in is dropped in favour of his live data.
    const bool isOwn = profile.gmId == SocialServices::Current().profile->Profile().gmId;
    Ref<PlayerProfilePopup> popup = isOwn ? CreateOwn() : LoadScreen<PlayerProfilePopup>(PopupPath);
    if (!isOwn) popup->SetProfile(profile, isMember);
    CurrentScene().PopupManager->OpenInPlaceOfCurrent(popup);
    return popup;
}

void PlayerProfilePopup::OpenFor(const ServerPlayerProfile& profile, std::optional<int> trophies) {
    Ref<PlayerProfilePopup> popup = Open(profile, /*isMember=*/false);
    // This has to follow Open, where ShowFacts has already written shown.trophies into the label.
    // Just the text is replaced; shown keeps its own number.
    if (trophies) popup->trophyText->text = LocalisationUtils::GetLocalisedDouble(*trophies);
}

void PlayerProfilePopup::OpenForMember(const ServerPlayerProfile& profile) { Open(profile, /*isMember=*/true); }

void PlayerProfilePopup::InitWithSpoofData() { SetProfile(SampleMember(), /*isMember=*/true); }

void PlayerProfilePopup::ShowAsOwn(bool isOwn) {
    for (const Ref<SceneObject>& object : {ownName, editFace, ownButtons}) object->SetActive(isOwn);
    otherButtons->SetActive(!isOwn);
    profileFace->Object().Parent()->takesTouches = isOwn;
}

void PlayerProfilePopup::SetupLocal() {
    const SocialServices& social = SocialServices::Current();
    PlayerProfileManager& own = *social.profile;
    // The medals go into the manager before its profile is copied, or shown would hold the counts
    // from before. Trophies and levels are then overwritten in the copy alone.
    own.SetRecipeMasteryLevels(social.player->Model<RecipeModel>()->GetAllMedals());
    shown = own.Profile();
    shown.trophies = own.GetTrophyValue();
    shown.levelsPlayed = social.player->ReachedLevel();
    title->text = "Heading[PlayerInfo_MyInfo]";
    ShowAsOwn(true);
    remoteName->Object().SetActive(false);
    SetupOwn();
    ShowFacts();
}

void PlayerProfilePopup::SetProfile(const ServerPlayerProfile& profile, bool isMember) {
    const SocialServices& social = SocialServices::Current();
    shown = profile;
    title->text = "Heading[PlayerInfo_Info]";
    ShowAsOwn(false);
    // The leader's buttons need three things at once: the popup was opened from a clan, this
    // player is in the local player's current clan, and the local player owns that clan. A member
    // of some other clan therefore shows none.
    const bool isInOwnClan = FindClanMember(social.clans->CurrentClanMembers(), shown.gmId) != nullptr;
    leaderButtons->SetActive(isMember && isInOwnClan && social.clans->IsLocalPlayerOwnerOfCurrentClan());
    report->Object().SetActive(social.reportPlayer != nullptr);
    muted->SetIsOn(social.mutes->IsPlayerMuted(shown.gmId));
    profileFace->Show(social.profile->PictureOf(shown.icon), shown.level);
    ShowRemoteName();
    ShowFacts();
}

void PlayerProfilePopup::ShowRemoteName() {
    remoteName->Object().SetActive(true);
    remoteName->text = ShownName(shown);
}

void PlayerProfilePopup::ShowFacts() {
    // A player who has not finished a level has 0 here and is shown as level 1; from 1 upwards the
    // number stands as it is.
    levelText->LocaliseWithKey("Heading[LevelNumber]", {std::max(shown.levelsPlayed, 1)});
    trophyText->text = LocalisationUtils::GetLocalisedDouble(shown.trophies);
    clan->SetActive(!shown.clanName.empty());
    clanText->text = shown.clanName;
    const int counts[] = {shown.bronzeMasteryRecipe, shown.silverMasteryRecipe, shown.goldMasteryRecipe,
                          shown.platinumMasteryRecipe};
    // Labels and counts are matched by position, so the prefab must list the medals as bronze,
    // silver, gold, platinum, and no more than these four. With counts of 5, 3, 1 and 0 the third
    // label reads 1, and the platinum object below is hidden.
    for (std::size_t i = 0; i < medals.size(); ++i) medals[i]->text = LocalisationUtils::GetLocalisedDouble(counts[i]);
    platinum->SetActive(shown.platinumMasteryRecipe > 0);
}

void PlayerProfilePopup::OnToggleMutePlayer(bool isMuted) {
    if (shown.gmId.empty()) return;
    SocialServices::Current().mutes->SetMutePlayer(shown.gmId, isMuted);
    // The name is asked for again once the mute has been stored, so the label is built from the
    // new state.
    ShowRemoteName();
}

void PlayerProfilePopup::OnReportPlayerPressed() {
    if (auto reportPlayer = SocialServices::Current().reportPlayer) reportPlayer(shown);
}

void PlayerProfilePopup::OnPromoteButtonPressed() {
    PlayerInfoClanActionConfirmationPopup::Open(ClanAction::ePromote, shown.gmId, this);
}

void PlayerProfilePopup::OnKickButtonPressed() {
    PlayerInfoClanActionConfirmationPopup::Open(ClanAction::eKick, shown.gmId, this);
}

void PlayerProfilePopup::Describe(Fields& fields) {
    BasePlayerProfilePopup::Describe(fields);
    fields("title", title).Required();
    fields("levelText", levelText).Required();
    fields("trophyText", trophyText).Required();
    fields("clan", clan).Required();
    fields("clanText", clanText).Required();
    fields("remoteName", remoteName).Required();
    fields("medals", medals).Required();
    fields("platinum", platinum).Required();
    fields("ownName", ownName).Required();
    fields("editFace", editFace).Required();
    fields("ownButtons", ownButtons).Required();
    fields("otherButtons", otherButtons).Required();
    fields("leaderButtons", leaderButtons).Required();
    fields("muted", muted).Required();
    fields("report", report).Required();
    fields.Operation("OnToggleMutePlayer", &PlayerProfilePopup::OnToggleMutePlayer).Required();
    fields.Operation("OnReportPlayerPressed", &PlayerProfilePopup::OnReportPlayerPressed).Required();
    fields.Operation("OnPromoteButtonPressed", &PlayerProfilePopup::OnPromoteButtonPressed).Required();
    fields.Operation("OnKickButtonPressed", &PlayerProfilePopup::OnKickButtonPressed).Required();
}

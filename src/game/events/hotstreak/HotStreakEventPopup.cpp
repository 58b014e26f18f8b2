#include "HotStreakEventPopup.h"

#include "HotStreakOven.h"
#include "engine/Engine.h"
#include "game/hub/MetaGameHandler.h"
#include "game/social/SocialServices.h"
#include "game/social/profile/PlayerProfileManager.h"

// The texts for players who have won all levels speak of the league's stages.
static std::string TextForPlayer(const HotStreakEvent& event, const std::string& key) {
    const bool isBeyondLevels = Project().MetaGameHandler->CurrentProgression() == GameProgressionMode::EndOfContent;
    return event.Text(isBeyondLevels ? key.substr(0, key.size() - 3) + "EocRel" : key);
}

// A piece of the event's packs; none while they are not on this device.
static Ref<SceneObject> PutIn(SceneObject& root, const std::string& folder, const char* name) {
    for (const auto& child : root.Children()) child->Destroy();
    const std::string path = fmt::format("Events/HotStreak/{}/{}", folder, name);
    const bool isThere = !folder.empty() && Engine::Current().resources.Find(path, ".xml");
    return isThere ? LoadObject(path, &root) : nullptr;
}

// ---- Its start ----

void HotStreakEventStartPopup::OnSetup() {
    body->picture = event->Picture("startPopupPanelRel");
    ribbon->picture = event->Picture("startPopupTitleRibbonRel");
    description->text = TextForPlayer(*event, "startPopupDescriptionLabelRel");
    infoText->text = TextForPlayer(*event, "tooltipInfoLabelRel");
    PutIn(*towerRoot, event->Name("towerFileNameRel"), "StartPopUpSandwich");
    CountTo(event->EndTime, event->Text("endsInLabelRel"), event->Text("endedLabelRel"));
}

void HotStreakEventStartPopup::Describe(Fields& fields) {
    EventPopup::Describe(fields);
    fields("body", body).Required();
    fields("ribbon", ribbon).Required();
    fields("towerRoot", towerRoot).Required();
    fields("description", description).Required();
    fields("infoText", infoText).Required();
    fields.Operation("OnPlayButtonPressed", &HotStreakEventStartPopup::CloseAndPlay).Required();
}

// ---- The league ----

void HotStreakEventPopup::OnSetup() {
    HotStreakEvent& streak = *event.As<HotStreakEvent>();
    body->picture = streak.Picture("leaderboardPopupPanelRel");
    ribbon->picture = streak.Picture("leaderboardPopupTitleRibbonRel");
    infoText->text = TextForPlayer(streak, "tooltipInfoLabelRel");
    CountTo(streak.EndTime, streak.Text("endsInLabelRel"), streak.Text("endedLabelRel"));
    ShowTower(streak);
    RankedEventPopup::OnSetup();
}

void HotStreakEventPopup::ShowTower(HotStreakEvent& streak) {
    if (auto made = PutIn(*ovenRoot, streak.Name("ovenBackgroundFileNameRel"), "OvenBackground")) {
        oven = made->Get<::Animator>();
        made->Get<HotStreakOven>()->SetupMultiplierTexts(streak.Multipliers());
    }
    if (auto made = PutIn(*towerRoot, streak.Name("towerFileNameRel"), "Tower")) {
        tower = made->Get<::Animator>();
        if (auto pip = made->GetInChildren<AvatarPip>(true))
            pip->SetAvatarSprite(SocialServices::Current().profile->GetPlayerIcon());
    }
    const int from = streak.TierLastSeen();
    for (const Ref<::Animator>& each : {tower, oven})
        if (each) {
            each->SetInteger("Target", from + 1);
            each->Play(std::to_string(from + 1));
        }
    StartRoutine(MoveTower(from, streak.Tier()));
    streak.SyncSeenAndCurrentTier();
}

Routine HotStreakEventPopup::MoveTower(int from, int to) {
    if (from == to) co_return;
    co_await Seconds(towerAnimationDelaySeconds);
    if (to == 0) PlaySoundEffect(towerCollapseAudioEvent);
    for (const Ref<::Animator>& each : {tower, oven})
        if (each) each->SetInteger("Target", to + 1);
}

void HotStreakEventPopup::Describe(Fields& fields) {
    RankedEventPopup::Describe(fields);
    fields("body", body).Required();
    fields("ribbon", ribbon).Required();
    fields("towerRoot", towerRoot).Required();
    fields("ovenRoot", ovenRoot).Required();
    fields("towerAnimationDelaySeconds", towerAnimationDelaySeconds);
    fields("towerCollapseAudioEvent", towerCollapseAudioEvent).Required();
}

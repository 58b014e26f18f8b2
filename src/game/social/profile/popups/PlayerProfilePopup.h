#pragma once
#include "BasePlayerProfilePopup.h"
#include "game/save/models/social/ServerPlayerProfile.h"

// A player's profile.  His own he can change; another player he can mute and report, and a member of the clan that he
// leads he can put in his place or remove.
class PlayerProfilePopup : public BasePlayerProfilePopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/PlayerProfilePopup";
    static Ref<PlayerProfilePopup> CreateOwn();
    // A table of trophies shows those that it ranks by.
    static void OpenFor(const ServerPlayerProfile& profile, std::optional<int> trophies = {});
    static void OpenForMember(const ServerPlayerProfile& profile);  // where a clan is shown: with its leader's buttons

    void SetProfile(const ServerPlayerProfile& profile, bool isMember);
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    static Ref<PlayerProfilePopup> Open(const ServerPlayerProfile& profile, bool isMember);
    void SetupLocal();
    void ShowAsOwn(bool isOwn);
    void ShowFacts();
    void ShowRemoteName();
    void OnToggleMutePlayer(bool isMuted);
    void OnReportPlayerPressed();
    void OnPromoteButtonPressed();
    void OnKickButtonPressed();

    ServerPlayerProfile shown;
    Ref<Label> title, levelText, clanText, trophyText, remoteName;
    std::vector<Ref<Label>> medals;  // bronze, silver, gold, platinum
    Ref<SceneObject> clan, platinum, ownName, editFace, ownButtons, otherButtons, leaderButtons;
    Ref<Toggle> muted;
    Ref<Button> report;
};

#pragma once
#include "CollaborativeTeamEventProgressBar.h"
#include "game/events/leagues/RankedEventPopup.h"
#include "game/events/popups/BaseEventPopups.h"

// The goal of the clan with its chests, and what each member has collected.
class CollaborativeTeamEventMainPopup : public RankedEventPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/CollaborativeTeamEventMainPopup";
    void InitWithSpoofData() override { SetupSample<CollaborativeTeamEvent>(); }
    void Describe(Fields& fields) override;

private:
    void OnSetup() override;
    void MakeUpRanks(RankedEvent& event) override;
    std::string ClaimText() const override;
    void ShowProgress();
    void FollowProgress();  // also the other members collect stars
    void HandleReward(const std::string& rewardId);
    void OnTeamInfoPressed();

    Ref<CollaborativeTeamEventProgressBar> progressBar;
    Ref<Label> clanName;
    Ref<Image> clanBadge, ribbon;
};

// The two popups before the player has collected anything, in the event's own art.
class CollaborativeTeamEventJoinStartPopup : public BaseEventPopup {
public:
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

protected:
    void OnSetup() override;
    virtual std::string Words(const CollaborativeTeamEvent& event) const = 0;

private:
    Ref<Image> ribbon, body;
};

class CollaborativeTeamEventStartPopup : public CollaborativeTeamEventJoinStartPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/CollaborativeTeamEventStartPopup";

private:
    const char* ContextSuffix() const override { return "/StartPopup"; }
    std::string Words(const CollaborativeTeamEvent& event) const override;
    void OnContinueButtonPressed() override { CloseAndPlay(); }
};

// Invites a player without a clan to look for one.
class CollaborativeTeamEventJoinPopup : public CollaborativeTeamEventJoinStartPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/CollaborativeTeamEventJoinPopup";

private:
    const char* ContextSuffix() const override { return "/StartPopup"; }
    std::string Words(const CollaborativeTeamEvent& event) const override;
    void OnContinueButtonPressed() override;
};

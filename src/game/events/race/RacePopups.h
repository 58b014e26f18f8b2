#pragma once
#include "RaceLane.h"
#include "game/events/popups/BaseEventPopups.h"

// Introduces the next race, and begins it.
class CompetitiveRaceStartPopup : public PopupOf<CompetitiveRaceEvent> {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/CompetitiveRaceEventStartPopup";
    void Describe(Fields& fields) override;

private:
    const char* ContextSuffix() const override { return "/StartPopup"; }
    void OnSetup() override;
    void Report() override;
    void StartRace();
    Ref<Label> description;
    Ref<SceneObject> rewardCollectionStartPosition;
};

// The five lanes of the present race.  When it is over, its button leads to the prize.
class CompetitiveRaceEventMainPopup : public PopupOf<CompetitiveRaceEvent> {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/CompetitiveRaceEventMainPopup";
    void InitWithSpoofData() override;
    void OnCloseButtonPressed() override;
    void Describe(Fields& fields) override;

private:
    const char* ContextSuffix() const override { return "/MainPopup"; }
    bool IsOver() const override { return !event || event->IsInState(EventStates::Terminated); }
    void OnSetup() override;
    void ShowNames();
    void UpdateDonkeysAndEntries();
    void ReduceTrackUpdating();
    void ShowResult();
    void ShowInfoPanel() { infoPanel->SetActive(true); }
    void OnClaimButtonPressed() {
        outcome = "RewardsClaimed";
        OnCloseButtonPressed();
    }

    std::vector<Ref<CompetitiveRaceLeaderboardEntry>> lanes;
    Ref<Label> description, infoText;
    Ref<Image> herald;
    Ref<SceneObject> infoPanel, claimButton, confetti;
    int lanesRunning = 0;
    bool isIntroOver = false;
};

// Says that the event is over, in the ribbon and panel of its races.
class CompetitiveRaceEventEndPopup : public BaseEventEndPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/CompetitiveRaceEventEndPopup";
    void InitWithSpoofData() override { SetupSample<CompetitiveRaceEvent>(); }

private:
    void OnSetup() override;
};

// Says that a race can't start yet.
class CompetitiveRaceEventErrorPopup : public BaseEventStillRegisteringPopup {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/CompetitiveRaceEventErrorPopup";
    void InitWithSpoofData() override { SetupSample<CompetitiveRaceEvent>(); }

private:
    void OnSetup() override;
    void Report() override {}
    bool IsWaiting() const override;
};

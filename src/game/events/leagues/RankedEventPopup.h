#pragma once
#include "EventRanks.h"
#include "game/events/popups/EventPopup.h"

class LeaderboardPodium;

// An event's board: while it runs, the ranks; once they are final, the first three and the player's prize.  It changes
// from one face to the other also while it is open.
class RankedEventPopup : public PopupOf<RankedEvent> {
public:
    void InitWithSpoofData() override;
    void Update(float seconds) override;
    void OnCloseButtonPressed() override;  // after the end it also leads to the prize
    void Escape() override;                // then there is no close button
    void Describe(Fields& fields) override;

protected:
    // The testers' view of a screen gets an event of that type with made-up ranks.
    template<class T> void SetupSample() {
        Ref<T> sample = SampleOf<T>();
        if (!sample) return;
        if (!sample->HasRows()) MakeUpRanks(*sample);
        Setup(sample, "Debug");
    }
    virtual void MakeUpRanks(RankedEvent& event);
    void OnSetup() override;
    virtual std::vector<RankedRow> Rows() const { return event->Rows(); }
    virtual std::string ClaimText() const { return "Prompt[Claim]"; }
    virtual const char* ClaimOutcome() const { return "ClaimButtonPressed"; }  // for analytics
    bool ShowsResult() const { return isEnded == true; }
    Ref<Label> description;  // below the table
    Ref<Label> infoText;     // behind the button with an "i"

private:
    const char* ContextSuffix() const override { return "/MainPopup"; }
    bool IsOver() const override { return !event || event->IsInState(EventStates::Terminated); }
    void ShowFace(bool isEnded);
    void ShowInfoPanel() { infoPanel->SetActive(!infoPanel->IsActiveSelf()); }
    void ShowRows();

    std::optional<bool> isEnded;
    Ref<SceneObject> runningScene, runningFace, endedFace, closeButton, claimButton, continueButton, infoButton,
        infoPanel, fireworks;
    Ref<Label> prizeLabel;
    Ref<EventRanks> ranks;
    Ref<LeaderboardPodium> podium;
};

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
    template<class T> void SetupSample() {
        if (Ref<T> sample = SampleOf<T>(); sample && !sample->HasRows()) MakeUpRanks(*sample);
        EventPopup::SetupSample<T>();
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
    void ShowInfoPanel() { infoPanel->SetActive(true); }
    void ShowRows();

    bool showsEnd = false;  // also while the event runs, for the testers' view of it
    std::optional<bool> isEnded;
    Ref<SceneObject> runningScene, runningFace, endedFace, closeButton, claimButton, continueButton, infoButton,
        infoPanel, fireworks;
    Ref<Label> prizeLabel;
    Ref<EventRanks> ranks;
    Ref<LeaderboardPodium> podium;
};

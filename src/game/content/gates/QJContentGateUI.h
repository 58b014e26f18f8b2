#pragma once
#include "ContentGateDetails.h"
#include "game/content/downloads/ContentAvailabilityManager.h"

ENUM(ContentGateUIPresentationState, NotPresented, BlockInputOnly, Presented);

// What the player sees while a content gate waits: how far it has come, or what can be done when it fails.  It survives
// changes of scene.
class QJContentGateUI : public Component {
public:
    Event<> OnUserRequestedCancel, OnRequestedRetry;

    void SetCanCancel(bool canCancel) { closeButton->SetActive(canCancel); }
    void SetPresentationState(ContentGateUIPresentationState state);
    bool IsPresented() const { return presentationState == ContentGateUIPresentationState::Presented; }
    void SetStatus(const AggregateAvailabilityStatus& status);
    void End();  // it goes once its panel is out of sight

    void PlaySample();  // fills, then fails, and begins anew when it is asked to try again

    void Created() override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    void ShowProgress(const AggregateAvailabilityStatus& status);
    void ExecuteAnimationCallback();
    void OnRetryButtonPressed();
    void OnCloseButtonPressed();

    Ref<SceneObject> Blocker, Panel, ProgressDisplay, ErrorDisplay, closeButton;
    Ref<SceneObject> cookWhenLoading, cookWhenFailing;
    Ref<Image> ProgressFill;
    Ref<Label> PercentText, DataText, ErrorMessage;
    Ref<Button> RetryButton;

    Ref<ContentGateDetails> details;

    ContentGateUIPresentationState presentationState = ContentGateUIPresentationState::NotPresented;
    bool hasEnded = false;
    double nextRetryTime = 0;
};

#pragma once
#include "CounterStates.h"
#include "CurrencyView.h"
#include "game/menu/IPlayerLivesController.h"

// Shows the player's lives, the time until the next life or until unlimited lives end, and the number of waiting gifts.
class LivesView : public CurrencyView {
public:
    void Initialise() override;
    void Shutdown() override;
    void SetActive(bool isActive) override;
    void SetCurrency(int total) override;
    void OnPlusPressed();

    void Update(float) override;
    void Describe(Fields& fields) override;

private:
    void UpdateStatusLabel();
    void UpdateTimer();
    void UpdateInboxLives();

    Ref<Label> livesTimerLabel, inboxCountLabel;
    Ref<SceneObject> inboxIndicator;
    CounterStates states;
    PlayerLivesMode mode = PlayerLivesMode::Uninitialised;
};

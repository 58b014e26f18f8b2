#pragma once
#include "CounterStates.h"
#include "CurrencyView.h"

class Image;

// The lives of the side map, and the time until the next one.  Only its screen can make it visible.
class SideMapTicketsView : public CurrencyView {
public:
    void Initialise() override;
    static bool ReplacesLives();  // on the side map
    void SetActive(bool isActive) override;
    void OnPlusPressed();

    void Update(float) override { UpdateVisuals(); }
    void Describe(Fields& fields) override;

private:
    void UpdateVisuals();
    void ShowPicture();
    Ref<Label> livesTimerLabel;
    Ref<Image> ticketsImage;
    CounterStates states;
};

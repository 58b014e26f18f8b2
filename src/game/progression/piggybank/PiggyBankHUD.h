#pragma once
#include "PiggyBankEventController.h"
#include "engine/Widgets.h"

// The medallion of the piggy bank: the coins in it, or the time that is left.
class PiggyBankHUD : public Component {
public:
    static void ShowPiggyBankPopup(PiggyBankEventController& bank, PiggyBankPopupMode mode, const std::string& context);

    void StartBounceCoins();  // there is no room for more
    void EndBounceCoins();

    void Created() override;
    void Update(float) override;
    void Describe(Fields& fields) override;

private:
    void Setup();
    void OnPressed();

    Ref<PiggyBankEventController> bank;
    Ref<Image> pig;
    Ref<Label> label;
    Ref<SceneObject> fullLabel, bouncingCoins;
    std::array<std::int64_t, 3> shown{};  // coins, capacity and seconds
    std::array<std::int64_t, 3> Present() const;
};

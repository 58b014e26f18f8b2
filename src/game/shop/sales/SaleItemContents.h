#pragma once
#include "engine/Template.h"
#include "game/framework/widgets/RewardView.h"
#include "game/settings/records/SaleItem.h"
#include "game/shop/screen/SpotlightPayout.h"

// Beside what a sale gives for the usual price: what that price bought before.  It hides for any other sale.
class PreExtraPayout : public Component {
public:
    void Show(const SaleItem& sale);
    void Describe(Fields& fields) override;

private:
    Ref<Label> amountBefore;
};

// What a sale gives: one payout large, the others beside it.
class SaleItemContents : public Component {
public:
    void Setup(const SaleItem& sale);
    void Describe(Fields& fields) override;

private:
    Ref<SpotlightPayout> spotlight;
    Ref<SceneObject> bonusRoot, bonusPayouts;
    Ref<PreExtraPayout> preExtra;
    Template<RewardView> bonusPayout;
};

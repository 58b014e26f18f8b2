/*
 * Describes the piggy bank as an entry among a level's gains or stakes: a prefab's path and a
 * function that fills in the view made from it. A full bank shows its label in place of the number
 * of coins.
 */
#include "PiggyBankMetaInfo.h"

#include "engine/Screen.h"
#include "engine/Widgets.h"
#include "game/framework/text/LocalisationUtils.h"

WinLoseItem PiggyBankMetaInfo::ItemFor(int coins, bool isFull, bool isWon) {
    // The values are captured by copy, as setUp can run after ItemFor has returned.
    return {.view = "Prefabs/UI/PiggyBank/PiggyBankMetaInfo",
            .setUp = [=](SceneObject& view) { view.Get<PiggyBankMetaInfo>()->Setup(coins, isFull, isWon); }};
}

void PiggyBankMetaInfo::Setup(int coins, bool isFull, bool isWon) {
    // OnShow reads this, so Setup has to run before it.
    gainsCoins = isWon && !isFull;
    pig->picture = isFull ? "piggy-bank-full" : "piggy-bank";
    quantity->text = "x" + LocalisationUtils::GetLocalisedDouble(coins);
    quantity->Object().SetActive(!isFull);
    fullLabel->SetActive(isFull);
}

void PiggyBankMetaInfo::OnShow() {
    if (gainsCoins) Object().Get<Animator>()->Play("WinLevel");
}

void PiggyBankMetaInfo::Describe(Fields& fields) {
    fields("pig", pig).Required();
    fields("quantity", quantity).Required();
    fields("fullLabel", fullLabel).Required();
}

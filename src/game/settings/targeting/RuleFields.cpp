/*
 * Holds the table that ties an inventory item to its two bounds. ForEachRule walks it to visit the
 * bounds by key, and PlayerTargeting fills its item quantities in the same order, so an index
 * means the same item in both.
 */
#include "RuleFields.h"

const std::array<ItemRule, itemRuleCount>& ItemRules() {
    using Rules = ValidationCriteria;
    // Built once, on the first call, so the returned reference stays valid. The member pointers
    // let one row serve any record: the first yields rules.MinCoins under "MinCoins". Keys must
    // keep their exact letter case, as the validators are looked up by them. If itemRuleCount
    // exceeded the number of rows, the rest would have null member pointers.
    static const std::array<ItemRule, itemRuleCount> rows = {{
        {"Coin", "MinCoins", "MaxCoins", &Rules::MinCoins, &Rules::MaxCoins, "Minimum Coins", "Maximum Coins"},
        {"Heart", "MinLives", "MaxLives", &Rules::MinLives, &Rules::MaxLives, "Minimum Lives", "Maximum Lives"},
        {"InGameBoostDamageCell", "MinIngameBoostsHammer", "MaxIngameBoostsHammer", &Rules::MinIngameBoostsHammer,
         &Rules::MaxIngameBoostsHammer},
        {"InGameBoostDamageColumn", "MinIngameBoostsPeeler", "MaxIngameBoostsPeeler", &Rules::MinIngameBoostsPeeler,
         &Rules::MaxIngameBoostsPeeler},
        {"InGameBoostDamageRow", "MinIngameBoostsKnife", "MaxInGameBoostsKnife", &Rules::MinIngameBoostsKnife,
         &Rules::MaxInGameBoostsKnife},
        {"InGameBoostShuffle", "MinIngameBoostsWhisk", "MaxIngameBoostsWhisk", &Rules::MinIngameBoostsWhisk,
         &Rules::MaxIngameBoostsWhisk},
        {"PreGameBoostLineBomb", "MinPregameBoostsRocket", "MaxPregameBoostsRocket", &Rules::MinPregameBoostsRocket,
         &Rules::MaxPregameBoostsRocket},
        {"PreGameBoostAreaBomb", "MinPregameBoostsBomb", "MaxPregameBoostsBomb", &Rules::MinPregameBoostsBomb,
         &Rules::MaxPregameBoostsBomb},
        {"PreGameBoostColorBomb", "MinPregameBoostsChilli", "MaxPregameBoostsChilli", &Rules::MinPregameBoostsChilli,
         &Rules::MaxPregameBoostsChilli},
    }};
    return rows;
}

/*
 * Formats a payout as JSON-like text, with doubled braces printing as one.
 */
#include "RewardPayout.h"

std::string RewardPayout::ToString() const {
    return fmt::format(R"({{ "RewardPayout": {{ "Name": "{}", "Quantity": "{}", "IsGift": "{}" }} }})", name, quantity,
                       TrueOrFalse(isGift));
}

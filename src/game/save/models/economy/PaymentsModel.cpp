#include "PaymentsModel.h"

bool PaymentsModel::Has(const std::string& receipt, const std::string& id) const {
    auto found = Payments.find(receipt);
    return found != Payments.end() && found->second.Id == id;
}

bool PaymentsModel::Add(const std::string& receipt, const std::string& id) {
    if (Payments.contains(receipt)) return false;
    std::int64_t latest = 0;
    for (const auto& [known, payment] : Payments) latest = std::max(latest, payment.Number);
    Payments[receipt] = {id, latest + 1};
    ForgetOldest();
    return true;
}

MergeResult PaymentsModel::Merge(const PaymentsModel& other) {
    for (const auto& [receipt, payment] : other.Payments) Payments[receipt] = payment;
    ForgetOldest();
    return MergeResult::WithMerge();
}

void PaymentsModel::ForgetOldest() {
    while (Payments.size() > paymentsKept)
        Payments.erase(std::ranges::min_element(Payments, {}, [](const auto& entry) { return entry.second.Number; }));
}

/*
 * Keeps a bounded record of payments by receipt and of inventory copies by version. Add and
 * AddCopy put in new entries, Merge joins the records of two devices, and all three end in
 * ForgetOldest, which relies on payment numbers and on Copies being sorted by version.
 */
#include "PaymentsModel.h"

#include "game/save/models/MergeRules.h"

bool PaymentsModel::Has(const std::string& receipt, const std::string& id) const {
    auto found = Payments.find(receipt);
    return found != Payments.end() && found->second.Id == id;
}

bool PaymentsModel::Add(const std::string& receipt, const std::string& id) {
    // A known receipt is refused even with another id, and the first entry stays as it is.
    if (Payments.contains(receipt)) return false;
    // Numbering goes on from the highest number held: after 3 and 7 comes 8, and an empty map
    // starts at 1.
    std::int64_t latest = 0;
    for (const auto& [known, payment] : Payments) latest = std::max(latest, payment.Number);
    Payments[receipt] = {id, latest + 1};
    ForgetOldest();
    return true;
}

bool PaymentsModel::HasCopy(const SentPatch& copy) const {
    return std::ranges::any_of(Copies, [&](const SentPatch& each) { return copy.HasMade(each); });
}

// The latest has the highest version, unless the server has lost data or the inventory was another one.
void PaymentsModel::AddCopy(const SentPatch& copy) {
    // Dropping equal and higher versions keeps the list ascending: adding 5 to 3, 5, 6 leaves 3,
    // 5.
    std::erase_if(Copies, [&](const SentPatch& each) { return each.Version >= copy.Version; });
    Copies.push_back({copy.Version, copy.Items});
    ForgetOldest();
}

MergeResult PaymentsModel::Merge(const PaymentsModel& other) {
    // The other copy wins a shared receipt, so Has then returns false for our id if it differs.
    for (const auto& [receipt, payment] : other.Payments) Payments[receipt] = payment;
    const std::vector<SentPatch> own = std::exchange(Copies, other.Copies);
    AppendMissing(Copies, own, &SentPatch::Version);
    // ForgetOldest erases copies from the front, so the lowest version must stand there.
    std::ranges::sort(Copies, {}, &SentPatch::Version);
    ForgetOldest();
    return MergeResult::WithMerge();
}

void PaymentsModel::Describe(Fields& fields) {
    fields("Payments", Payments);
    fields("Copies", Copies);
}

void PaymentsModel::Reset() {
    Payments.clear();
    Copies.clear();
}

void PaymentsModel::ForgetOldest() {
    while (Payments.size() > paymentsKept)
        Payments.erase(std::ranges::min_element(Payments, {}, [](const auto& entry) { return entry.second.Number; }));
    while (Copies.size() > copiesKept) Copies.erase(Copies.begin());
}

#include "PaymentsModel.h"

#include "game/save/models/MergeRules.h"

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

bool PaymentsModel::HasCopy(const SentPatch& copy) const {
    return std::ranges::any_of(Copies, [&](const SentPatch& each) { return copy.HasMade(each); });
}

// The latest has the highest version, unless the server has lost data or the inventory was another one.
void PaymentsModel::AddCopy(const SentPatch& copy) {
    std::erase_if(Copies, [&](const SentPatch& each) { return each.Version >= copy.Version; });
    Copies.push_back({copy.Version, copy.Items});
    ForgetOldest();
}

const SentPatch* PaymentsModel::FirstAnnounced(const SentPatch& patch) const {
    auto found = std::ranges::find_if(Announced, [&](const SentPatch& each) { return patch.HasMade(each); });
    return found == Announced.end() ? nullptr : &*found;
}

void PaymentsModel::Announce(const SentPatch& patch) {
    std::erase_if(Announced, [&](const SentPatch& each) { return each.Id == patch.Id; });
    Announced.push_back({.Version = patch.Version, .Items = patch.Items, .Id = patch.Id});
    ForgetOldest();
}

static void PutFirst(std::vector<SentPatch>& notes, std::vector<SentPatch> others, auto key) {
    AppendMissing(others, notes, key);
    notes = std::move(others);
}

MergeResult PaymentsModel::Merge(const PaymentsModel& other) {
    for (const auto& [receipt, payment] : other.Payments) Payments[receipt] = payment;
    AppendMissing(Devices, other.Devices);
    PutFirst(Copies, other.Copies, &SentPatch::Version);
    std::ranges::sort(Copies, {}, &SentPatch::Version);
    PutFirst(Announced, other.Announced, &SentPatch::Id);
    ForgetOldest();
    return MergeResult::WithMerge();
}

void PaymentsModel::Describe(Fields& fields) {
    fields("Payments", Payments);
    fields("Devices", Devices);
    fields("Copies", Copies);
    fields("Announced", Announced);
}

void PaymentsModel::Reset() {
    Payments.clear();
    Devices.clear();
    Copies.clear();
    Announced.clear();
}

void PaymentsModel::ForgetOldest() {
    while (Payments.size() > paymentsKept)
        Payments.erase(std::ranges::min_element(Payments, {}, [](const auto& entry) { return entry.second.Number; }));
    while (Copies.size() > copiesKept) Copies.erase(Copies.begin());
    while (Announced.size() > copiesKept) Announced.erase(Announced.begin());
}

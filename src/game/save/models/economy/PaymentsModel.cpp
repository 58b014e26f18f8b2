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
static void AddLatest(std::vector<SentPatch>& notes, SentPatch latest) {
    std::erase_if(notes, [&](const SentPatch& each) { return each.Version >= latest.Version; });
    notes.push_back(std::move(latest));
}

void PaymentsModel::AddCopy(const SentPatch& copy) {
    AddLatest(Copies, {copy.Version, copy.Items});
    ForgetOldest();
}

void PaymentsModel::AddPatch(const SentPatch& patch) {
    AddLatest(Patches, {.Version = patch.Version, .Id = patch.Id});
    ForgetOldest();
}

static void MergeNotes(std::vector<SentPatch>& notes, const std::vector<SentPatch>& others) {
    for (const SentPatch& own : std::exchange(notes, others))
        if (std::ranges::count(notes, own.Version, &SentPatch::Version) == 0) notes.push_back(own);
    std::ranges::sort(notes, {}, &SentPatch::Version);
}

MergeResult PaymentsModel::Merge(const PaymentsModel& other) {
    for (const auto& [receipt, payment] : other.Payments) Payments[receipt] = payment;
    AppendMissing(Devices, other.Devices);
    MergeNotes(Copies, other.Copies);
    MergeNotes(Patches, other.Patches);
    ForgetOldest();
    return MergeResult::WithMerge();
}

void PaymentsModel::Describe(Fields& fields) {
    fields("Payments", Payments);
    fields("Devices", Devices);
    fields("Copies", Copies);
    fields("Patches", Patches);
}

void PaymentsModel::Reset() {
    Payments.clear();
    Devices.clear();
    Copies.clear();
    Patches.clear();
}

void PaymentsModel::ForgetOldest() {
    while (Payments.size() > paymentsKept)
        Payments.erase(std::ranges::min_element(Payments, {}, [](const auto& entry) { return entry.second.Number; }));
    while (Copies.size() > copiesKept) Copies.erase(Copies.begin());
    while (Patches.size() > patchesKept) Patches.erase(Patches.begin());
}

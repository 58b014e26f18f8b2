#pragma once
#include "game/save/BaseSaveDataModel.h"
#include "packages/InventoryRuntime/InventoryState.h"

// What was paid on any of the player's devices, by receipt.  The payment that reaches the server first counts: a device
// that has made another one under the same receipt takes that back.
struct PaymentsModel : SaveDataModel<PaymentsModel> {
    static constexpr std::size_t paymentsKept = 300, copiesKept = 10;
    struct Payment {
        std::string Id;           // as in the inventory of the device that has paid
        std::int64_t Number = 0;  // in the order of all payments, from 1
        void Describe(Fields& fields) {
            fields("Id", Id);
            fields("Number", Number);
        }
    };
    std::map<std::string, Payment> Payments;
    // What the server's inventory held when one device went on from what another had made, by version.  There the
    // other one finds out whether a patch without an answer has arrived.
    std::vector<SentPatch> Copies;

    bool Has(const std::string& receipt, const std::string& id) const;
    bool Add(const std::string& receipt, const std::string& id);  // false: it is paid already

    bool HasCopy(const SentPatch& copy) const;
    void AddCopy(const SentPatch& copy);

    void Describe(Fields& fields) override;
    MergeResult Merge(const PaymentsModel& other);
    void Reset() override;

private:
    void ForgetOldest();
};

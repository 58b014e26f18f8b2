// The store that takes no money: its ledger, and the purchases that wait for a parent.
#include "game/framework/Refs.h"
#include "game/shop/purchases/IAPManager.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/iap/TestStore.h"

// Shows the ledger of the test store and lets a tester settle what stands in it. The rows need the
// IAP manager's store to be a TestStore; otherwise the page is a single label. Entries that are
// not yet paid also get a row to approve or decline them.
class TestStoreDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<IAPManager> purchases = Project().IAPManager;
        // A missing manager and a store of another kind both end as null, so one check covers
        // them.
        Ref<TestStore> store = purchases ? Ref(&purchases->GetGameIapService().Store()).As<TestStore>() : nullptr;
        if (!store) return void(AddLabel("There is no test store."));
        AddButton("Deliver unconfirmed purchases again", [=] { store->DeliverPaidPurchases(); });
        AddButton("Restore purchases", [=] { purchases->RestorePurchases(); });
        AddHeading("Ledger");
        if (store->Ledger().empty()) AddLabel("Empty: all that was paid has been granted.");
        for (const TestStore::Entry& entry : store->Ledger()) {
            AddLabel(
                fmt::format("{}: {}", entry.productId, entry.isPaid ? "paid, and not yet granted" : "asks a parent"));
            if (!entry.isPaid) AddDecision(store, entry.transactionID);
        }
    }

    void AddDecision(Ref<TestStore> store, const std::string& transactionID) {
        BeginRow();
        for (auto [caption, isApproved] : {std::pair{"Approve", true}, {"Decline", false}})
            AddButton(caption, [=, this] {
                // The ID is the lambda's own copy, as the ledger entry need not outlive the press.
                store->Decide(transactionID, isApproved);
                Refresh();
            });
    }
};
DEBUG_PAGE(TestStoreDebugPage);

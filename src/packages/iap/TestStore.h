#pragma once
#include "IStore.h"
#include "packages/FileManagement/FileSystem.h"

// What the test store sells: data/TestStore.json.
struct TestStoreCatalogue {
    struct Product {
        std::string title, price;  // "4.99"
        void Describe(Fields& fields) {
            fields("title", title);
            fields("price", price).Required();
        }
    };
    std::string currency = "EUR";
    double secondsUntilReady = 0;  // until its products are known
    std::map<std::string, Product> products;

    void Describe(Fields& fields) {
        fields("currency", currency);
        fields("secondsUntilReady", secondsUntilReady);
        fields("products", products);
    }
    std::optional<IapProduct> Find(const std::string& productId) const;
};

// Stands in for a real store, and takes no money.  It behaves as one does: products are known late, and its ledger on
// the disk keeps a purchase until that is confirmed and delivers it at every start.
class TestStore : public IStore {
public:
    enum class Answer { Buy, Cancel, Fail, AskParent };
    using Answered = std::function<void(Answer)>;  // at most once

    TestStore(TestStoreCatalogue catalogue, const FileSystem& files);

    std::function<void(const IapProduct& product, Answered answer)> askPlayer;  // what the player wants to do

    std::function<bool()> isReachable = [] { return true; };

    std::string decimal = ".";  // of the player's language

    void Initialise(IStoreListener& listener) override;
    bool IsReachable() const override { return isReachable(); }
    const IapProduct* Find(const std::string& productId) const override;
    void FetchAdditionalProducts(const std::set<std::string>& productIds, Fetched done) override;
    void InitiatePurchase(const std::string& productId) override;
    void ConfirmPendingPurchase(const std::string& transactionID) override;
    void RestoreTransactions(std::function<void(bool success)> done) override;

    // ---- For testers ----
    struct Entry {
        std::string transactionID, productId;
        bool isPaid = false;  // otherwise it waits for approval
        void Describe(Fields& fields) {
            fields("transactionID", transactionID).Required();
            fields("productId", productId).Required();
            fields("isPaid", isPaid);
        }
    };
    const std::vector<Entry>& Ledger() const { return ledger; }
    void Decide(const std::string& transactionID, bool isApproved);  // on a purchase that waits for approval
    void DeliverPaidPurchases();

private:
    Task<> BecomeReady();
    void OnAnswered(const IapProduct& product, Answer answer);
    void Pay(const std::string& productId);
    void Deliver(const Entry& entry);
    bool SaveLedger();

    const TestStoreCatalogue catalogue;
    const FileSystem& files;
    IStoreListener* listener = nullptr;
    std::map<std::string, IapProduct> known;
    std::vector<Entry> ledger;
};

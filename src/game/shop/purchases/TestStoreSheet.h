#pragma once
#include "engine/Widgets.h"
#include "packages/iap/TestStore.h"

// What the test store shows above the game when something is to be paid.
class TestStoreSheet : public Component {
public:
    static constexpr auto SheetPath = "Prefabs/UI/Shop/TestStoreSheet";
    static void Ask(const IapProduct& product, TestStore::Answered answer);
    void Describe(Fields& fields) override;

private:
    void Choose(TestStore::Answer answer);
    void Buy() { Choose(TestStore::Answer::Buy); }
    void Cancel() { Choose(TestStore::Answer::Cancel); }
    void Fail() { Choose(TestStore::Answer::Fail); }
    void AskParent() { Choose(TestStore::Answer::AskParent); }

    Ref<Label> productTitle, productPrice;
    TestStore::Answered answer;
};

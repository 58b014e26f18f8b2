/*
 * Shows a product's title and price on a sheet and passes the player's choice to the callback
 * given to Ask.
 */
#include "TestStoreSheet.h"

#include "engine/Screen.h"

void TestStoreSheet::Ask(const IapProduct& product, TestStore::Answered answer) {
    auto sheet = LoadScreen<TestStoreSheet>(SheetPath);
    sheet->answer = std::move(answer);
    sheet->productTitle->text = TextShaper::Literal(product.localizedTitle);
    sheet->productPrice->text = TextShaper::Literal(product.localizedPriceString);
}

void TestStoreSheet::Choose(TestStore::Answer chosen) {
    // Taking the callback out first lets it be called once at most, since a second press finds
    // none. It also no longer depends on the sheet, which is destroyed before the answer is given.
    const auto answered = std::exchange(answer, nullptr);
    Object().Destroy();
    if (answered) answered(chosen);
}

void TestStoreSheet::Describe(Fields& fields) {
    fields("productTitle", productTitle).Required();
    fields("productPrice", productPrice).Required();
    fields.Operation("Buy", &TestStoreSheet::Buy).Required();
    fields.Operation("Cancel", &TestStoreSheet::Cancel).Required();
    fields.Operation("Fail", &TestStoreSheet::Fail).Required();
    fields.Operation("AskParent", &TestStoreSheet::AskParent).Required();
}

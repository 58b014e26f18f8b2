#include "TestAdvertPage.h"

#include "engine/Screen.h"
#include "game/framework/text/LocalisationUtils.h"

void TestAdvertPage::Show(TestAdNetwork::Ad ad) {
    auto page = LoadScreen<TestAdvertPage>(PagePath);
    page->rewardNotice->SetActive(ad.isRewarded);
    page->ad = std::move(ad);
}

void TestAdvertPage::Update(float seconds) {
    secondsLeft -= seconds;
    // Rounded up, so 4.2 seconds left reads 5, and 0 appears only when time is up.
    countdown->text = LocalisationUtils::GetLocalisedDouble(std::ceil(std::max(secondsLeft, 0.0f)));
    if (secondsLeft > 0) return;
    End(/*isWatched=*/true);
    Object().Destroy();
}

void TestAdvertPage::OnClosePressed() {
    End(/*isWatched=*/false);
    Object().Destroy();
}

void TestAdvertPage::End(bool isWatched) {
    // The callback is taken out before it is called, so the End(false) from Destroyed cannot
    // follow a watched ad with a second report.
    if (auto onClosed = std::exchange(ad.onClosed, nullptr)) onClosed(isWatched);
}

void TestAdvertPage::Describe(Fields& fields) {
    fields("countdown", countdown).Required();
    fields("rewardNotice", rewardNotice).Required();
    fields.Operation("OnClosePressed", &TestAdvertPage::OnClosePressed).Required();
    fields.Operation("OnAdPressed", &TestAdvertPage::OnAdPressed).Required();
}

/*
 * Checks that the review popup is shown at most three times within a year unless forced. Each
 * request builds the stores and the service anew, as after a restart, so the count can only
 * survive in the folder.
 */
#include "packages/RateUs/RateUsService.h"

#include <gtest/gtest.h>

TEST(RateUsService, AsksThreeTimesAYearAtMostAlsoAfterRestarts) {
    const auto folder = std::filesystem::temp_directory_path() / ("rate-us-" + std::to_string(getpid()));
    DateTime now = DateTime::FromText("2030-01-01T12:00:00Z");
    int asked = 0;
    auto ask = [&](bool force) {
        DataStoreManager stores{UnencryptedFileSystem(folder), EncryptedFileSystem(folder, "key")};
        RateUsService(stores, {.ShowInAppReviewPopup = [&] { ++asked; }}, [&] {
            return now;
        }).ShowInAppReviewPopup(force);
        return asked;
    };
    for (int shown : {1, 2, 3, 3}) EXPECT_EQ(ask(false), shown);
    EXPECT_EQ(ask(true), 4);
    now = now + 365 * 24h;
    EXPECT_EQ(ask(false), 5);
    std::filesystem::remove_all(folder);
}

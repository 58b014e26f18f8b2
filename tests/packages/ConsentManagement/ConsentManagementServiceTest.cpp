/*
 * Checks that receivers learn of their vendor's consent, and that the choice outlives a restart
 * but not a change of player. A receiver is called once when it registers and later when its value
 * changes. Restart makes a new service on the same folder, which is how the tests see what was
 * saved.
 */
#include "packages/ConsentManagement/ConsentManagementService.h"

#include "packages/FileManagement/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace {
struct Partners : testing::Test {
    TemporaryFolder folder;
    const ConsentManagementSettings settings = {.vendorMap = {{"ironSource", "id-1", ""}, {"Amplitude", "id-2", ""}}};
    std::optional<ConsentManagementService> service;
    std::string heard;

    Partners() { Restart(); }
    void Restart() {
        service.reset();
        service.emplace(settings, UnencryptedFileSystem(folder.path), EncryptedFileSystem(folder.path, "key"));
        // Emptied before the receivers register, so the text begins with what each of them is told
        // at once.
        heard.clear();
        for (const char* name : {"ironSource", "Nobody"})
            service->RegisterReceiver(name, [=, this](bool has) { heard += fmt::format("{} {}, ", name, has); });
    }
};
}

TEST_F(Partners, HearWhenTheirConsentChanges) {
    EXPECT_EQ(heard, "ironSource false, Nobody false, ");
    EXPECT_TRUE(service->ShouldConsentBeCollected());
    // Amplitude has no receiver and ironSource keeps its value, so nobody is called. One choice is
    // still enough for the player not to be asked again.
    service->Choose({{"Amplitude", true}});
    EXPECT_EQ(heard, "ironSource false, Nobody false, ");
    EXPECT_FALSE(service->ShouldConsentBeCollected());
    // Nobody is not in the vendor map, so even a choice for all does not reach it.
    service->ChooseForAll(true);
    EXPECT_EQ(heard, "ironSource false, Nobody false, ironSource true, ");

    Restart();
    EXPECT_EQ(heard, "ironSource true, Nobody false, ");
    EXPECT_FALSE(service->ShouldConsentBeCollected());
    // An updated id is still the same player and keeps the consent. A switched id is another one:
    // consent falls back to false and has to be asked for anew.
    service->OnUserIdChanged("player-1", UserIdEventType::UserIdUpdated);
    EXPECT_TRUE(service->IsConsentGiven("Amplitude"));
    service->OnUserIdChanged("player-2", UserIdEventType::UserIdSwitched);
    EXPECT_EQ(heard, "ironSource true, Nobody false, ironSource false, ");
    EXPECT_TRUE(service->ShouldConsentBeCollected());
}

/*
 * Mutes and unmutes players through one service, then opens a second one on the same folder to see
 * what was stored. Each step names the notice it should cause, which is empty where the player's
 * state does not change. The first service and its stores are gone before the second pair is made,
 * so the answers at the end can come only from the files.
 */
#include "packages/profanityfilterservice/MuteService.h"

#include "packages/FileManagement/TemporaryFolder.h"

#include <gtest/gtest.h>

TEST(MuteService, RemembersWhoIsMutedAndTellsOfChangesAlone) {
    TemporaryFolder folder;
    const UnencryptedFileSystem plain(folder.path);
    const EncryptedFileSystem encrypted(folder.path, "phrase");
    struct Step {
        const char* player;
        bool mute;
        // The player and the new state, as in "ann 1;", or nothing if the call changes nothing.
        std::string told;
    };
    const std::vector<Step> steps = {{"ann", true, "ann 1;"},
                                     {"ann", true, ""},
                                     {"ben", true, "ben 1;"},
                                     {"ann", false, "ann 0;"},
                                     {"cleo", false, ""}};
    {
        DataStoreManager stores(plain, encrypted);
        MuteService mutes(stores);
        std::string told;
        mutes.OnPlayerMutedChanged.Add(&mutes, [&](const std::string& player, bool isMuted) {
            // The new state must already hold when listeners are told, so that one who asks the
            // service gets the same answer as the notice.
            EXPECT_EQ(mutes.IsPlayerMuted(player), isMuted);
            told += fmt::format("{} {:d};", player, isMuted);
        });
        for (const Step& step : steps) {
            mutes.SetMutePlayer(step.player, step.mute);
            EXPECT_EQ(std::exchange(told, ""), step.told);
        }
    }
    DataStoreManager stores(plain, encrypted);
    const MuteService mutes(stores);
    EXPECT_TRUE(mutes.IsPlayerMuted("ben"));
    EXPECT_FALSE(mutes.IsPlayerMuted("ann"));
}

/*
 * Checks how pack names are read, matched to a device and found by requests. A name is split at
 * underscores into four permutations, which must all suit the device, and the designations after
 * them, which are compared with a request. The last fixture works out the device's quality, one of
 * those permutations, from rule files and a preference.
 */
#include "game/content/names/ClientPermutationSetManager.h"

#include "engine/Preferences.h"
#include "engine/Resources.h"
#include "packages/FileManagement/FileSystem.h"
#include "packages/FileManagement/TemporaryFolder.h"

#include <gtest/gtest.h>

using namespace PackUtils;

TEST(PackName, IsReadInAnyCaseAndOnlyWhenWhole) {
    // Parts come out in upper case, and the hyphen doesn't split, so 1-100 remains one
    // designation.
    auto name = GetPermutationsAndDesignationsFromPackName("v1_android_hi_en_match_levels_1-100");
    ASSERT_TRUE(name);
    EXPECT_EQ(name->Permutations, (PermutationSet{"V1", "ANDROID", "HI", "EN"}));
    EXPECT_EQ(name->Designations.Designations, (std::vector<std::string>{"MATCH", "LEVELS", "1-100"}));

    // In turn: nothing, too few permutations, no designation, a version that isn't known, and an
    // empty part.
    for (const char* broken : {"", "V1_ANDROID_HI", "V1_ANDROID_HI_EN", "V2_ANDROID_HI_EN_X", "V1_ANDROID_HI__X"})
        EXPECT_FALSE(GetPermutationsAndDesignationsFromPackName(broken)) << broken;
}

TEST(PackName, SuitsADeviceByEachOfItsPermutations) {
    const PermutationSet device = {"V1", "ANDROID", "HI", "EN"};
    // A set with nothing filled in restricts nothing.
    EXPECT_TRUE(device.CompatibleWith(PermutationSet()));
    EXPECT_TRUE(device.CompatibleWith({"V1", "ANDROID", "HI", "UNI"}));
    // One part that differs is enough to refuse the pack, even if the other three fit.
    EXPECT_FALSE(device.CompatibleWith({"V1", "ANDROID", "LO", "EN"}));
    EXPECT_FALSE(device.CompatibleWith({"V2", "ALL", "ANY", "UNI"}));
}

TEST(PackName, IsFoundByRequests) {
    struct Case {
        const char *request, *pack;
        bool fits;
    };
    // One star stands for a single part, two stars for one or more. A number after # fits the same
    // number or a range that contains it, so 37 fits 30TO40 but not 1-36, and text before the #
    // must match too.
    for (auto [request, pack, fits] : std::initializer_list<Case>{
             {"match_data?", "MATCH_DATA", true},
             {"MATCH_DATA", "MATCH_DATA_2", false},
             {"MATCH_LEVELS_*", "MATCH_LEVELS_1-36", true},
             {"MATCH_LEVELS_*", "MATCH_LEVELS", false},
             {"KITCHEN_**", "KITCHEN_RUSTIC_OVEN_THUMBS", true},
             {"KITCHEN_**", "KITCHEN", false},
             {"**", "KITCHEN", true},
             {"MATCH_LEVELS_#37", "MATCH_LEVELS_1-36", false},
             {"MATCH_LEVELS_#37", "MATCH_LEVELS_37", true},
             {"MATCH_LEVELS_#37", "MATCH_LEVELS_30TO40", true},
             {"MATCH_LEVELS_#37", "MATCH_LEVELS_EXTRA", false},
             {"X_#5_A", "X_1-10_B", true},  // the number alone decides
             {"X_DAY#5", "X_DAY1-10", true},
             {"X_DAY#5", "X_NIGHT1-10", false},
         }) {
        DesignationList wanted = RequestUtils::ParseContentRequest(request);
        DesignationList held = RequestUtils::ParseContentRequest(pack);
        EXPECT_EQ(wanted.CompatibleWith(held), fits) << request << " " << pack;
        // Matching must give the same answer from either side.
        EXPECT_EQ(held.CompatibleWith(wanted), fits) << pack << " " << request;
    }
}

struct ClientQuality : testing::Test {
    TemporaryFolder player, shipped;
    Preferences preferences{{}};

    // Builds a new resolver for each call, so changed rule files and preferences take effect.
    std::string QualityFor(const QJClientQualityResolver::Device& device) {
        QJClientQualityResolver resolver(player.path, Resources(shipped.path), preferences, device);
        return ClientPermutationSetManager(resolver).ActivePermutations.Quality;
    }
    static void Write(const TemporaryFolder& folder, const char* rules) {
        auto saved = UnencryptedFileSystem(folder.path).SaveFile("ClientQuality/ClientQualityAndroid.json", rules);
        ASSERT_TRUE(saved);
    }
};

TEST_F(ClientQuality, IsTheLowestThatTheRulesGive) {
    Write(shipped,
          R"({"DeviceModel": [{"Quality": "High", "Models": ["Old", "Fast"]}, {"Quality": 2, "Models": ["Old"]}],
                       "Resolution": [{"Quality": "High", "MinPixels": 2000000}, {"Quality": "Medium", "MinWidth": 500}],
                       "Memory": [{"Quality": "High", "MinMemory": 4000}, {"Quality": "Low"}]})");
    EXPECT_EQ(QualityFor({"Phone", 1080, 1920, 4000}), "HI");
    // 720 x 1280 is 921,600 pixels, short of the 2,000,000 for High, but the width passes 500 and
    // gives Medium. Memory alone would give High, and the lower one wins.
    EXPECT_EQ(QualityFor({"Phone", 720, 1280, 4000}), "ME");
    EXPECT_EQ(QualityFor({"Phone", 1080, 1920, 2000}), "LO");
    // A listed model decides alone, however small its screen and memory.
    EXPECT_EQ(QualityFor({"Fast", 100, 100, 100}), "HI");
    EXPECT_EQ(QualityFor({"Old", 1080, 1920, 4000}), "LO");  // the later of two entries

    // The player's file replaces the shipped one as a whole, so "Fast" is no longer a listed
    // model. With 4000 below 9000 nothing applies, and the result is medium.
    Write(player, R"({"Memory": [{"Quality": "Low", "MinMemory": 9000}]})");
    EXPECT_EQ(QualityFor({"Fast", 1080, 1920, 4000}), "ME");  // no rule fits
    preferences.Set("ContentQualityOverride", "Low");
    // The preference goes before any rule.
    EXPECT_EQ(QualityFor({"Fast", 1080, 1920, 4000}), "LO");
}

// Faces, names and regions, as they ship.
#include "game/RunningGame.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/hub/MetaGameHandler.h"
#include "game/save/models/economy/MetaProgressModel.h"
#include "game/social/profile/PlayerProfileManager.h"
#include "packages/Localisation/LocalisationManager.h"

namespace {
struct Faces : RunningGame {
    PlayerProfileManager& profile = Made<PlayerProfileManager>();
    // Taken from profile, so it must stay declared below it: members are initialised in the order
    // of their declaration.
    PlayerAvatars& avatars = profile.Avatars;
    // Gives the record inside the save itself, not a copy. The save must hold a profile when this
    // is called, as an empty optional is dereferenced without a check.
    LocalPlayerProfile& Record() { return *Project().Player->Model<MetaProgressModel>()->Profile; }

    // Joins the ids with single spaces, so that an expected order can be written as one string,
    // such as "d1 d2 b".
    template<class List> static std::string Ids(const List& list) {
        std::string ids;
        for (const Avatar& avatar : list) ids += (ids.empty() ? "" : " ") + avatar.id;
        return ids;
    }
};
}

// Climbs through the levels with one and the same player, so the counts add up from case to case.
// Level 3 brings nothing after level 2 (1 > 1 is false), while level 8 makes up for the levels
// jumped over and goes from 1 to 4.
TEST_F(Faces, ComeWithPlayerLevelsInTheirOrder) {
    EXPECT_EQ(avatars.GetNumberOfUnseenAvatars(), 5);  // all default ones but his own
    EXPECT_FALSE(avatars.WasPlayerLevelAvatarUnlocked(2));
    struct Case {
        // The level reached, a face that must be there by then, how many faces the levels have
        // brought so far, and the level of the next one, where 0 means that none is left.
        int playerLevel;
        const char* newest;
        int unlocked, next;
    } cases[] = {{1, "fox", 0, 2}, {2, "bear", 1, 4}, {3, "bear", 1, 4}, {8, "pig", 4, 10}, {100, "dragon", 18, 0}};
    for (auto& [playerLevel, newest, unlocked, next] : cases) {
        // Must be read before the call, which may raise it; the difference tells whether the call
        // had anything to unlock.
        const int before = avatars.GetNumberOfUnlockedPlayerLevelAvatars();
        EXPECT_EQ(avatars.TryUnlockAvatar(playerLevel, false), unlocked > before);
        EXPECT_TRUE(avatars.IsAvatarUnlocked(newest));
        EXPECT_EQ(avatars.GetNumberOfUnlockedPlayerLevelAvatars(), unlocked);
        EXPECT_EQ(avatars.GetPlayerLevelOfNextAvatarUnlock().value_or(0), next);
    }
    // Locks the faces of the levels again. Without this the refusal below would prove nothing, as
    // level 100 has already unlocked them.
    avatars.ResetPlayerProfile();
    avatars.unlocksByLevel = [] { return false; };
    EXPECT_FALSE(avatars.TryUnlockAvatar(100, false));
}

// The face of a level can also come as a reward. Creating the reward must not unlock it yet,
// claiming it does, and the level itself then has nothing more to give.
TEST_F(Faces, LieInLevelUpGifts) {
    const std::optional<int> id = Made<RewardManager>().CreatePlayerLevelReward(2);
    ASSERT_TRUE(id);
    EXPECT_FALSE(avatars.IsAvatarUnlocked("bear"));
    EXPECT_TRUE(
        Made<RewardManager>().Claim(*Made<RewardManager>().GetHamperReward(*id, "").baseReward, RewardType::ePlayerXP));
    EXPECT_TRUE(avatars.IsAvatarUnlocked("bear"));
    EXPECT_FALSE(avatars.TryUnlockAvatar(2, false));  // it is that level's avatar
}

// Follows the count of unseen faces: 5 at first, and level 4 adds two that are held back. Choosing
// the bear marks one of these as seen, so lifting the block gives 5 + 1 = 6.
TEST_F(Faces, AreSeenOneByOne) {
    avatars.TryUnlockAvatar(4, /*isHeldBack=*/true);
    EXPECT_EQ(avatars.GetNumberOfUnseenAvatars(), 5);
    profile.SetPlayerIcon("bear");
    EXPECT_EQ(avatars.GetNumberOfUnseenAvatars(), 5);  // one of the two held back now counts as seen
    avatars.ResetUnseenAvatarBlock();
    EXPECT_EQ(avatars.GetNumberOfUnseenAvatars(), 6);
    // The result tells whether there was something left to mark, which is why the second call
    // gives false.
    EXPECT_TRUE(avatars.AllAvatarsSeen());
    EXPECT_EQ(avatars.GetNumberOfUnseenAvatars(), 0);
    EXPECT_FALSE(avatars.AllAvatarsSeen());

    // The bear was chosen as icon above, so after the reset the validation has to see to it that
    // the icon is a face the player has.
    avatars.ResetPlayerProfile();
    avatars.ValidatePlayerProfile();  // the bear is locked again
    EXPECT_TRUE(avatars.IsAvatarUnlocked(profile.Profile().icon));
}

// Puts two damaged records into the save, one missing altogether and one with two faces. No
// validation is called in between, so the questions asked of avatars must already find the default
// faces.
TEST_F(Faces, AreCompletedInASaveThatLacksThem) {
    for (auto& damaged :
         {std::optional<LocalPlayerProfile>(), std::optional(LocalPlayerProfile{.avatars = {"fox", "owl"}})}) {
        Project().Player->Model<MetaProgressModel>()->Profile = damaged;
        for (const char* id : {"fox", "panda", "dog"}) EXPECT_TRUE(avatars.IsAvatarUnlocked(id)) << id;
        EXPECT_TRUE(avatars.HasAvatarBeenSeen(profile.Profile().icon));
    }
    // The loop ends with the record of fox and owl. What was missing has to go in before the owl,
    // so a face the player already had keeps its place at the end.
    EXPECT_EQ(Record().avatars.back(), "owl");
}

TEST_F(Faces, AreLookedUpAndNeverBecomeAPath) {
    const std::string own = profile.Profile().icon;
    EXPECT_EQ(avatars.PictureOfAvatar("owl"), "face-owl");
    // An empty id, a path, the name of a picture in place of an id, and an id this version doesn't
    // know: each must end at a fixed picture instead of being built into a name.
    for (const char* id : {"", "../../secret", "face-owl", "ofANewerVersion"}) {
        profile.SetPlayerIcon(id);
        EXPECT_EQ(profile.GetPlayerIcon(), "face-missing") << id;
        EXPECT_EQ(profile.LockedPictureOf(id), "face-locked") << id;
    }
    avatars.UnlockAvatar("fox");  // nobody can win what everybody has
    EXPECT_TRUE(logged.Take().contains("Missing Avatar ID requested to be unlocked: \"fox\""));
}

// Uses a small catalogue of its own, so the shipped faces can change freely. Default faces come
// first in the catalogue's order, even if the player's list has d2 before d1, and ids that the
// catalogue lacks (x, y, z) are dropped.
TEST_F(Faces, AreOrderedForTheChoice) {
    AvatarConfig catalogue;
    catalogue.defaultAvatars = {{"d1", ""}, {"d2", ""}};
    catalogue.playerLevelAvatars = {{"a", ""}, {"b", ""}, {"c", ""}};
    EXPECT_EQ(Ids(catalogue.GetOrderedAvatars({"b"})), "d1 d2 b a c");
    EXPECT_EQ(Ids(catalogue.GetOrderedAvatars({"d2", "d1", "c"})), "d1 d2 a b c");
    EXPECT_EQ(Ids(catalogue.GetOrderedAvatars({"c", "b", "a", "x", "y", "z"})), "d1 d2 c b a");
}

// The number alone decides name and face. The exact result for 7 is pinned down, so a change to
// the lists or to the way of drawing from them shows up here.
TEST_F(Faces, OfMadeUpOpponentsAreTheSameOnEveryDevice) {
    const ServerPlayerProfile opponent = profile.GetRandomServerPlayerProfile(7);
    EXPECT_EQ(opponent.displayName + " " + opponent.icon + " " + opponent.gmId, "Noodle Whisk owl 7");
    EXPECT_NE(profile.GetRandomServerPlayerProfile(8).displayName, opponent.displayName);
}

TEST_F(Faces, RegionsAndLanguagesFollowTheDeviceAndAreSortedForThePlayer) {
    MetaRegionsConfig regions;
    FromJson(ParseJson(*game.engine.resources.ReadText("MetaGameConfigs/MetaRegionsConfig", ".json")), regions);
    // What the device reports, the country read from it, and the region and language made of it.
    // Austria has no region of its own and falls to EuWest, "zh-Hant-TW" has a script before its
    // country, and "eo" has no country, which leads to Int.
    struct Case {
        const char *locale, *country, *region, *regionName, *language;
    } cases[] = {{"de-DE", "DE", "DE", "Germany", "de"},
                 {"de-AT", "AT", "EuWest", "Western Europe", "de"},
                 {"zh-Hant-TW", "TW", "TW", "Taiwan", "zh"},
                 {"sv-AQ", "AQ", "Int", "International", "Int"},
                 {"eo", "", "Int", "International", "Int"}};
    for (auto& [locale, country, region, regionName, language] : cases) {
        game.engine.locales = {locale};
        EXPECT_EQ(regions.GetUnmappedLocalRegionCode(), country);
        EXPECT_EQ(regions.GetLocalRegionCode(), region);
        EXPECT_EQ(regions.GetRegionLocalisedName(region), regionName);
        EXPECT_EQ(regions.GetLocalLanguageCode(), language);
    }
    EXPECT_EQ(regions.GetLanguageLocalisedName("tlh"), "Unknown Language");

    // Another language than the one of the names above, to show that the order follows the
    // translated names. Int stays in front whatever it is called.
    ServiceManager::Get<LocalisationManager>()->SetCurrentLanguage("es");
    const auto sorted = regions.GetLocalisedOrderedRegionCodes(),
               languages = regions.GetLocalisedOrderedLanguageCodes();
    EXPECT_GE(sorted.size(), 21u);
    EXPECT_EQ(sorted.front().code, "Int");
    EXPECT_EQ(languages.front().code, "Int");
    // Gives a position in sorted, so that "less than" below means "is listed earlier".
    auto placeOf = [&](const char* name) { return std::ranges::find(sorted, name, &MetaRegionsConfig::Entry::name); };
    EXPECT_LT(placeOf("África septentrional"), placeOf("Alemania"));  // by their bytes, the Á would be last
    EXPECT_LT(placeOf("Alemania"), placeOf("Argentina"));
    for (auto& entry : sorted) EXPECT_FALSE(entry.name.starts_with("Info[")) << entry.name;
}

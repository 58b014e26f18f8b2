/*
 * Tests which season applies and how the game is dressed for it. The fixture tests share the
 * running project's SeasonManager, and DebugSeason puts a chosen season in force whatever the
 * date. The launcher test starts its own bot instead, because the stored logo has to be in place
 * before the game starts.
 */
#include "engine/Screen.h"
#include "game/RunningGame.h"
#include "game/framework/LocalSaveData.h"
#include "game/framework/time/TimeUtils.h"
#include "game/menu/HomeServices.h"
#include "game/menu/seasons/SeasonManager.h"
#include "game/menu/seasons/SeasonObject.h"
#include "game/menu/seasons/SeasonSettingsModel.h"
#include "game/save/models/FTUEModel.h"
#include "game/settings/TestSettings.h"

namespace {
struct Seasons : RunningGame {
    static Season Dressing(const std::string& id, const std::string& prefabName) {
        return {.id = id, .assets = {{"Garland", prefabName, {}}, {"LogoArt", "LogoArt", {}}}};
    }
    SeasonManager& seasons = *Project().SeasonManager;
};
}

TEST_F(Seasons, TheFirstThatHoldsStrictlyBetweenItsDatesApplies) {
    const Season& winter = seasons.AvailableSeasons().at(0);
    // Both dates are exclusive: on the start date it is still Blossom, one step later Winter, and
    // on the end date Blossom again.
    EXPECT_EQ(seasons.GetSeasonForDate(winter.startDate)->id, "Blossom");
    EXPECT_EQ(seasons.GetSeasonForDate(winter.startDate + 1)->id, "Winter");
    EXPECT_EQ(seasons.GetSeasonForDate(winter.endDate)->id, "Blossom");
}

TEST_F(Seasons, ANewPlayersOwnHoldsUntilHeIsShownHisKitchen) {
    TestSettings settings;
    // FTUE is the only season served, so having any current season here means that this one
    // applies.
    settings.Serve<SeasonSettingsModel>(R"({"configuration": {"Seasons": [{"id": "FTUE"}]}})");
    seasons.CompleteInitialisation(settings.provider);
    EXPECT_FALSE(seasons.GetCurrentSeason());
    Project().Player->Model<FTUEModel>()->Reset();
    Project().Player->SetLevelToPlay(1);
    EXPECT_TRUE(seasons.GetCurrentSeason());
    // Nothing else changes between the two checks, so this flag alone ends the new player's
    // season.
    HomeServices::Current().firstTimeUser->ForcePlayerKitchen = true;
    EXPECT_FALSE(seasons.GetCurrentSeason());
}

TEST_F(Seasons, EveryShippedAssetIsThere) {
    for (const Season& season : seasons.AvailableSeasons()) {
        // Paths are looked up for the season in force, so each season is set before its keys are
        // asked for.
        seasons.DebugSeason(season);
        for (const SeasonAsset& asset : season.assets)
            EXPECT_NE(seasons.GetAssetPathForKey(asset.key), "") << season.id << " " << asset.key;
    }
}

TEST_F(Seasons, AnObjectWearsWhatTheSeasonNamesUnlessThatIsMissingOrNoPlainName) {
    SceneObject& parent = SceneObject::Create("parent");
    SceneObject& standard = SceneObject::Create("standard", &parent, false);
    // The key is read in while the object is still inactive, so it is known by the time the object
    // wakes.
    FromJson<Described>(Json{{"assetKey", "Garland"}}, standard.Add<SeasonObject>());
    standard.SetActive(true);
    // The cases run on the same object, so each must also undo the one before: the parent has 2,
    // 1, 2, 1 and 1 children. The third case shows that Blossom has a Garland, so the fourth fails
    // because of the path in its name and not because the asset is missing.
    for (auto [id, name, isDressed] : {std::tuple{"Winter", "Garland", true},
                                       {"Winter", "Missing", false},
                                       {"Blossom", "Garland", true},
                                       {"Winter", "../Blossom/Garland", false},
                                       {"..", "Garland", false}}) {
        seasons.DebugSeason(Dressing(id, name));
        EXPECT_EQ(standard.IsActive(), !isDressed) << id << "/" << name;
        EXPECT_EQ(parent.Children().size(), 1u + isDressed);
    }
    EXPECT_EQ(LocalSaveData::LastKnownLoadingArt.Get(), "");
}

TEST(SeasonalLauncher, ShowsTheStoredLogoOrElseTheStandardOne) {
    // Only the first path names a logo that exists among the seasons. The others are a missing
    // asset, an asset of another kind and a prefab from elsewhere, and each leaves the standard
    // logo showing.
    for (auto [stored, isSeasonal] : {std::pair{"Seasons/Winter/LogoArt", true},
                                      {"Seasons/Winter/Gone", false},
                                      {"Seasons/Winter/Garland", false},
                                      {"Prefabs/Scenes/Home", false}}) {
        Bot bot({}, false);
        // Stored between making the bot and starting the game, since the launcher reads it during
        // the start.
        LocalSaveData::LastKnownLoadingArt.Set(stored);
        bot.game.Start();
        bot.Wait(0.1f);
        EXPECT_EQ(bot.Find("logoArt")->IsActive(), !isSeasonal) << stored;
    }
}

/*
 * Opens each popup that the debug screen list knows, with its sample data, over a running home
 * screen, and compares the state before and after. A popup must become the current one, close when
 * told, log nothing and leave the progress as it was. The listing itself is checked against the
 * game's folders and a freshly mounted pack.
 */
#include "game/debug/ShowScreen.h"

#include "engine/Screen.h"
#include "game/RunningGame.h"
#include "game/framework/widgets/TierView.h"
#include "game/save/models/player/SessionDataModel.h"
#include "packages/FileManagement/FileSystem.h"

using SampleScreens = RunningGame;

// One JSON line per model, so that two calls can be compared as text. SessionDataModel is skipped:
// a change in it doesn't count as changed progress.
static std::string SavedProgress() {
    std::string progress;
    for (auto& model : Project().Player->Models.Copy().models)
        if (model->Type() != typeid(SessionDataModel)) progress += PrintJson(ToJson(*model)) + "\n";
    return progress;
}

TEST_F(SampleScreens, EveryPopupEntersWithItsSampleDataAndLeavesWithoutAWord) {
    OpenHome();
    const LevelConfigurationDataProvider& levels = LevelServices::Current().levels;
    const std::string next = levels.LevelFileName();
    auto paths = AllPopups(game.engine.resources);
    // Without this an empty list would pass, as the loop would check nothing.
    ASSERT_GT(paths.size(), 10u);
    for (const std::string& path : paths) {
        SCOPED_TRACE(path);
        const auto before = SavedProgress();
        Ref<AbstractPopupController> popup = OpenSamplePopup(path);
        Wait(0.7f);
        EXPECT_EQ(CurrentPopup(), popup);
        EXPECT_EQ(levels.LevelFileName(), next);
        if (popup) popup->Close(false);
        ASSERT_TRUE(WaitFor([&] { return !popup; }, 5));
        EXPECT_EQ(logged.Take(), "");
        EXPECT_EQ(SavedProgress(), before);
    }
}

TEST_F(SampleScreens, APopupAmongTheSamplesGetsItsSampleDataToo) {
    Ref<SceneObject> shown = ShowScreen(game.engine, "KitTrackPopup");
    EXPECT_TRUE(shown->GetInChildren<TierView>());
}

TEST_F(SampleScreens, AreFoundInEveryFolderAlsoWhenBroken) {
    auto paths = AllScreens(game.engine.resources);
    EXPECT_TRUE(Contains(paths, "Tutorial/Prefabs/TutorialPromptCanvas"));
    EXPECT_FALSE(Contains(paths, "Frames/Popup"));

    TemporaryFolder pack;
    // The text breaks off inside a tag, so it can't be parsed, and its path must be listed all the
    // same.
    ASSERT_TRUE(UnencryptedFileSystem(pack.path).SaveFile("Frames/Torn.xml", "<Fragment><Label"));
    game.engine.Mount(pack.path);
    EXPECT_TRUE(Contains(AllScreens(game.engine.resources), "Frames/Torn"));
}

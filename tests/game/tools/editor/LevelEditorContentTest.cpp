/*
 * Checks the editor's palette and layers against the kinds of entity that the match knows, first
 * with altered data and then by playing a level with each piece painted on it.
 */
#include "EditorBench.h"
#include "game/RunningGame.h"
#include "game/match/AutoPlayController.h"

static LevelEditorContent EditorContentWith(std::string_view old, std::string_view with) {
    auto read = [&](const std::string& name) {
        auto text = EditorBench::ReadShipped(name);
        // Only the editor's own entity files are altered. The match content stays as shipped, so
        // the two sides disagree.
        return name.starts_with("LevelEditorEntity") ? Replaced(*text, old, with) : text;
    };
    return {read, EditorBench::Content().match};
}

TEST(EditorContent, TheCheckNamesWhatThePaletteAndTheLayersLack) {
    EXPECT_EQ(fmt::format("{}", fmt::join(EditorContentWith("\"Bubble\", ", "\"Foam\", ").Check(), "\n")),
              "LevelEditorEntityLayers: Bubble is in no layer\n"
              "LevelEditorEntityLayers: there is no kind of entity \"Foam\"\n"
              "LevelEditorEntityLibrary: Bubble is not in the palette\n"
              "LevelEditorEntityLibrary: Bubble: entity.id: there is no kind of entity \"Foam\"");
    // Here the constructor itself throws, before Check() could report anything.
    EXPECT_THROW(EditorContentWith("\"Bubble\", ", "\"Cage\", "), DataError) << "a kind in the layers twice";
}

TEST(EditorContent, EveryPieceOfThePaletteCanBePlayedAsItIsPainted) {
    LoggedLines logged;
    EditorBench bench;
    bench.editor.Edit([](LevelData& level) { level.CurrentGrid().Resize(5, 5); });
    bench.FillWithCubes();
    // Gives every board the same first move, a tap on the bomb right beside the piece at {1, 1}.
    bench.Paint("Bomb", {0, 1});
    const LevelData plain = bench.editor.Level();
    for (auto* entry : bench.Content().library.AllEntries()) {
        SCOPED_TRACE(entry->name);
        // Each piece starts from the same board, without the pieces painted before it.
        bench.editor.SetLevel(plain);
        bench.Paint(entry->name, {1, 1});
        IPlayback playback;
        // The level goes through its saved text, so a piece also has to survive being written and
        // parsed.
        MatchGameController controller(bench.Content().match,
                                       {.data = ParseLevelData(bench.Text()), .seed = 1'000'003'007}, playback, false);
        controller.OnIntroHeraldFinished();
        controller.Update();
        // The player is made once for the loop and performs the second and third moves, after the
        // tap on the bomb.
        for (AutoPlayController player(controller); int move : {0, 1, 2}) {
            move == 0 ? void(controller.OnTapped({0, 1})) : void(player.PerformMove());
            controller.Update();
        }
        EXPECT_GT(controller.level.account.MovesUsed, 0);
        EXPECT_EQ(logged.Take(), "");
    }
}

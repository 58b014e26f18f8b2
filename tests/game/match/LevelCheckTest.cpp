/*
 * Tests the checks of game data and levels by spoiling something that is good and looking for the
 * complaint that must follow. The data files are changed in memory while they are read, and the
 * levels are small drawings with one flaw each. Some cases expect silence, so that the checks do
 * not complain too much. The last test sends every level of the library through the drawing format
 * and back.
 */
#include "game/match/LevelCheck.h"

#include "LevelDrawing.h"
#include "LevelRunner.h"
#include "game/match/LevelLibrary.h"

#include <gtest/gtest.h>

// The shipped levels are checked by `brevlin --check`.  Here is what it must find.

TEST(LevelCheck, FindsNamesThatNothingHas) {
    // Each case names a file, a piece of its text, what takes the place of that piece, and a part
    // of the complaint that must come.
    struct {
        const char *file, *text, *mistyped, *complaint;
    } cases[] = {
        {"GridEntityLibrary", R"("areaPatternID":"Column")", R"("areaPatternID":"Colum")",
         R"(data.areaPatternID: there is no area pattern "Colum")"},
        {"GridEntityLibrary", R"("areaPatternID":"Column")", R"("areaPattern":"Column")",
         R"(SpecialLineVerticalBomb, rules[0]: nobody reads "areaPattern")"},
        {"GridEntityLibrary", R"("selector":"AllButSelf")", R"("selector":"Others")", R"(no selector "Others")"},
        {"GridEntityLibrary", R"("ChainSpawner":[{}])", R"("ChainSpawn":[{}])", R"(no kind of entity "ChainSpawn")"},
        {"SpecialTokenSpawnData", R"("SpecialAreaBomb")", R"("AreaBomb")",
         R"([1].entitySpawnIDs[0]: there is no kind)"},
        {"SpecialTokenCombinations", R"("name":"Activated")", R"("name":"Active")", R"(no property "Active")"},
        {"ObjectiveTypes", R"("value": "Red")", R"("value": "Rad")", R"(no colour in GridPatterns "Rad")"},
        {"AreaPatterns", R"("Name":"Cross")", R"("Name":"Row")", "there are two patterns \"Row\""},
        {"Settings/MatchGameSettings", R"("tokenID": "StaticBlocker")", R"("tokenID": "Blocker")",
         "StaticBlocker is worth no points"},
        {"Match/Data/LevelLibrary", "[]", R"([{"id":"1","filename":"Picnick"}])",
         "Picnick: the library names this level"},
    };
    for (auto& [file, text, mistyped, complaint] : cases) {
        // Hands out the files as they are shipped, except for the one under test. The library is
        // empty, so no level adds complaints of its own; the last case puts a single level into
        // it, whose file does not exist.
        auto complaints = CheckMatchData([&](const std::string& name) -> std::optional<std::string> {
            auto data = name == "Match/Data/LevelLibrary" ? "[]" : ReadFile("data/" + name + ".json");
            if (name != file) return data;
            // If the text has changed in the shipped file, nothing would be replaced and the
            // complaint would be missing for no clear reason. This tells the two apart.
            EXPECT_TRUE(data->contains(text)) << text;
            return Replaced(*data, text, mistyped);
        });
        // One mistake may lead to several complaints, so it is enough that one of them contains
        // the expected text.
        EXPECT_TRUE(std::ranges::any_of(complaints, [&](auto& found) { return found.contains(complaint); }))
            << complaint << " is not among\n"
            << fmt::format("{}", fmt::join(complaints, "\n"));
    }
}

TEST(LevelCheck, FindsWhatSpoilsALevel) {
    static auto content = ReadMatchContent();
    // Goes before each drawing. A drawing may repeat a setting to replace the one given here, as
    // those with other starValues do.
    std::string head = R"({"mode":{"type":"MoveCount","moves":9}}
{"starValues":[10,20,30]}
spawn R G
C = StaticBlocker
S = SpawnerTile SpawnerConfigurationSet=other
L = LargeBlockerSpecial
M = ObjectiveTokenSpawner
T = SpawnerTile SpawnerConfigurationSet=main Direction=Down
)";
    // An empty complaint means that the level must pass. Such cases stand beside a spoilt twin: M
    // in the top right corner keeps (2, 1) and (2, 0) from being refilled, and with a spawner tile
    // T at (2, 1) the same board is fine.
    struct {
        std::string drawing, complaint;
    } cases[] = {
        {"goal RemoveEntities 9 R\nR R G", ""},
        {"goal RemoveEntities 9 R\n{\"starValues\":[10,20]}\nR R G", "starValues: expected three scores"},
        {"goal RemoveEntities 9 R\n{\"starValues\":[10,28,30]}\nR R G", "starValues: two stars are closer"},
        {"goal RemoveEntities 9 R\n{\"starValues\":[400,800,1200]}\nR R G", "a win with 360 points would earn no star"},
        {"goal RemoveEntities 9 R\n{\"mode\":{\"type\":\"Moves\"}}\nR R G", "mode: Failed to parse loss condition"},
        {"goal RemoveEntities 2 C\nR R C1", "objectives[0]: it asks for 2, and is sure of only 1"},
        {"goal RemoveEntities 2 C\nspawn C1\nR R C1", "objectives[0]: it asks for 2, and is sure of only 1"},
        {"goal RemoveAllEntities C\nR R C2", "objectives[0]: each hit counts here"},
        {"goal RemoveEntities 9 Y\nR R G", "objectives[0]: it asks for 9, and is sure of only 0"},
        {"goal RemoveEntities C\nR R # C", "tokens[2]: nothing can ever lie beside this StaticBlocker"},
        {"goal RemoveEntities 9 R\nS/R R G", "tiles[3]: there is no distribution set \"other\""},
        {"goal RemoveEntities 9 R\nR R M\nG G R\nR G R", "nothing can ever refill (2, 0) (2, 1)"},
        {"goal RemoveEntities 9 R\nR R M\nG G T/R\nR G R", ""},
        {"goal RemoveEntities 9 R\nR R C1\nG # R\nR G M", ""},
        {"goal RemoveEntities 9 R\nR G R", "there is no first move"},
        {"goal RemoveEntities L\nR R L\nG R G", "nobody wins this level"},
    };
    for (auto& [drawing, expected] : cases) {
        Complaints complaints;
        CheckLevel("Level", ReadLevelDrawing(head + drawing), content, complaints);
        std::string found = fmt::format("{}", fmt::join(complaints.all, "\n"));
        // A case without a complaint demands that nothing at all is found, while the others accept
        // further complaints beside their own.
        EXPECT_TRUE(expected.empty() ? found.empty() : found.contains(expected)) << drawing << "\n" << found;
    }
}

TEST(LevelCheck, RefusesALevelFileWithThePlaceOfItsMistake) {
    auto content = ReadMatchContent();
    // The text comes from a drawing that is printed as a level file, so the replacements below
    // work on the form that such files have.
    std::string level = PrintLevelFile(ReadLevelDrawing(R"({"mode":{"type":"MoveCount","moves":9}}
{"starValues":[10,20,30]}
spawn R G
goal RemoveEntities 9 R
R R G)"));
    // Gives the message of the error, or an empty text if the level is accepted. Errors of another
    // type are not caught and fail the test.
    auto complaintOf = [&](const std::string& text) -> std::string {
        try {
            ReadCheckedLevel("New.json", text, content);
            return "";
        } catch (const DataError& error) { return error.what(); }
    };
    // The untouched level must pass first; only then do the complaints below come from the
    // replaced text.
    EXPECT_EQ(complaintOf(level), "");
    EXPECT_EQ(complaintOf(Replaced(level, R"("moves":9)", R"("moves":-5)")),
              "New.json: mode.moves: expected at least 1, not -5");
    // The green token is the third in the row, so the place named is tokens[2].
    std::string colour = complaintOf(Replaced(level, "Green", "Gren"));
    EXPECT_TRUE(colour.starts_with("New.json: gameplay.data.grids[0].tokens[2]") && colour.contains("\"Gren\""))
        << colour;
    // Text that is not even JSON must still be reported with the name of the file.
    EXPECT_TRUE(complaintOf("{").starts_with("New.json: "));
}

TEST(LevelCheck, NamesWhatTheLevelsOfTheLibraryLeaveUnused) {
    // The library is cut down to three levels, so that what they leave unused is known; everything
    // else is read as shipped.
    auto readFile = [](const std::string& name) -> std::optional<std::string> {
        if (name != "Match/Data/LevelLibrary") return ReadFile("data/" + name + ".json");
        return R"([{"id":"Crates","filename":"Match/Data/Levels/Crates"}, {"id":"Pan","filename":"Match/Data/Levels/Pan"},
                   {"id":"Pasta","filename":"Match/Data/Levels/Pasta"}])";
    };
    // The line break after the last complaint lets a name with "\n" behind it match there too.
    // That ending makes sure that the whole name is meant, so "Chain" is not found in a longer
    // one.
    std::string found = fmt::format("{}\n", fmt::join(CheckMatchData(readFile, {"Match/Data/Levels/Soup"}), "\n"));
    for (const char* named : {"no level uses MovingBlocker\n",  // Soup is not in this library
                              "only Pasta uses Chain\n",        // which only its goal names
                              "no level has the goal \"Hand in\""})
        EXPECT_TRUE(found.contains(named)) << named << " is not among\n" << found;
    // These are used by more than one of the three levels or are not to be reported for another
    // reason, so no complaint may name them.
    for (const char* unnamed : {"uses StaticBlocker\n", "uses Gap", "uses Volatile", "the goal \"Remove\""})
        EXPECT_FALSE(found.contains(unnamed)) << unnamed;
}

// Goes from file to data to drawing and back, and compares the text exactly. So a drawing may lose
// nothing, and the shipped files must be written just as PrintLevelFile writes them.
TEST(LevelDrawing, ShowsEveryShippedLevel) {
    LevelLibrary library;
    library.Load(ReadFile("data/Match/Data/LevelLibrary.json").value());
    // Without a lower limit, a library that came out empty would pass the loop below without a
    // single comparison.
    EXPECT_GE(library.GetLevelCount(), 100);
    for (auto& entry : library.GetLevelDescriptions()) {
        std::string text = ReadFile("data/" + entry.filename + ".json").value();
        EXPECT_EQ(PrintLevelFile(ReadLevelDrawing(DrawLevel(ParseLevelData(text)))), text) << entry.id;
    }
}

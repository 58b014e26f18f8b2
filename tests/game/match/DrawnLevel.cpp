/*
 * Builds level data for tests from rows of letters. DrawnLevel makes the grid, the tokens that
 * come in and the single goal; the other two only prepare rows and a goal for it.
 */
#include "DrawnLevel.h"

RawLevelData DrawnLevel(const std::vector<std::string>& rows, int goal) {
    Letters letters;
    letters.Define("? = Token MatchCategory=Random");
    letters.Define("S = StaticBlocker");
    letters.Define("M = MovingBlocker");
    letters.Define("C = ColoredMovingBlocker BlockerMatchCategory=Red");
    letters.Define("F = BlockerBomb");
    Letters::Rows cells;
    for (const std::string& row : rows) cells.push_back(Words(row));
    RawGridData grid = letters.ToGrid(cells, {"R"});
    // Replaces whatever sets the grid came with by one in which five colours are equally likely.
    // It must exist before the loop fills its first element.
    grid.distributionSets = {{.id = "set"}};
    for (const char* color : {"R", "B", "G", "Y", "O"})
        grid.distributionSets[0].randomItems.push_back({.entity = letters.Find(color).entity, .probability = 1});

    RawLevelData level{.mode = {.type = "MoveCount", .moves = 25}};
    Json entries = Json::array({ToJson(letters.Find("R").entity)});
    level.objectives = {{ObjectiveType::RemoveEntities, {{"goal", goal}, {"entries", entries}}}};
    level.gameplay.data.grids = {std::move(grid)};
    return level;
}

RawLevelData FullLevel() { return DrawnLevel(std::vector<std::string>(9, "? ? ? ? ? ? ? ? ?"), 10'000); }

RawLevelData RandomLevel(std::int64_t seed) {
    static const std::vector<std::string> others = {"S2", "M1", "C1", "F2", "*", "#"};
    RandomNumberProvider random(seed);
    int width = random.Next(4, 10);
    std::vector<std::string> rows(random.Next(4, 10));
    for (std::string& row : rows)
        for (int x = 0; x < width; ++x) {
            // Draws 0 to 5 pick from the list, so 4 gives "*", and the other 44 of 50 give a token
            // of random colour. The same seed draws the same level.
            auto drawn = (std::size_t)random.Next(50);
            row += (drawn < others.size() ? others[drawn] : "?") + " ";
        }
    return DrawnLevel(rows, random.Next(1, 60));
}

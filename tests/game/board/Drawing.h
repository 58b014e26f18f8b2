/*
 * Translates between drawings and boards. Define gives a name its entity and size; ToGrid and Goal
 * look names up to build the input, and Print searches the other way, for the letter that suits an
 * entity best. Reading and printing agree that the first row is the top one, with the highest y,
 * so a printed board can be compared with a drawn one as text.
 */
#pragma once
// Boards drawn in letters, as cases/README.md says.
#include "game/board/content/RawGridData.h"
#include "game/board/resolution/GridResolver.h"

#include <sstream>

// Empty pieces are dropped, so several separators in a row count as one and columns may be padded
// freely.
inline std::vector<std::string> Words(const std::string& text, char separator = ' ') {
    std::vector<std::string> words;
    std::istringstream stream(text);
    for (std::string word; std::getline(stream, word, separator);)
        if (!word.empty()) words.push_back(word);
    return words;
}

// The letters, and the entities that they stand for.
class Letters {
public:
    using Rows = std::vector<std::vector<std::string>>;  // the top row first

    struct Letter {
        std::string name;
        GridEntityData entity;
        int width = 1, height = 1;
    };

    // The first character of each colour becomes its letter, as in "R = Token MatchCategory=Red";
    // the six initials differ.
    Letters() {
        for (const char* color : {"Red", "Green", "Blue", "Yellow", "Orange", "Purple"})
            Define(fmt::format("{} = Token MatchCategory={}", color[0], color));
        Define("- = SpecialLineHorizontalBomb");
        Define("| = SpecialLineVerticalBomb");
        Define("* = SpecialAreaBomb");
    }

    // The words are the name, "=", the template and then pairs. The example gives K the template
    // Crate, the property Health and a size of 2 by 2 cells. A line without a template throws from
    // at().
    void Define(const std::string& line) {  // K = Crate Health=2 size=2x2
        auto words = Words(line);
        Letter letter{words.at(0), {words.at(2), {}, {}}};
        for (const std::string& word : words | std::views::drop(3)) {
            auto equals = word.find('=');
            std::string name = word.substr(0, equals), value = word.substr(equals + 1);
            if (name == "size")
                letter.width = value[0] - '0', letter.height = value[2] - '0';
            else
                letter.entity.Properties.push_back(
                    GridEntityPropertyData::FromJson({{"name", name}, {"value", value}}));
        }
        // Goes to the front, so a case can redefine a built-in letter: Find takes the first match,
        // and NameOf prefers the newer of two that suit equally well.
        all.insert(all.begin(), letter);
    }

    // The reference points into `all`, so it is good only until the next Define.
    const Letter& Find(const std::string& name) const {
        auto found = std::ranges::find(all, name, &Letter::name);
        if (found == all.end()) throw std::runtime_error("no letter \"" + name + "\"");
        return *found;
    }

    // Digits end the name, so a letter's name can't contain any. Without digits the whole text is
    // the name and no health is added.
    GridEntityData EntityOf(const std::string& text) const {  // C2: a letter, and perhaps its health
        auto digits = text.find_first_of("0123456789");
        GridEntityData entity = Find(text.substr(0, digits)).entity;
        if (digits != text.npos) entity.Properties.push_back({Property::Health, std::stoi(text.substr(digits))});
        return entity;
    }

    // goal RemoveEntities 3 R G
    RawObjectiveData Goal(const std::string& line) const {
        // The example becomes a goal of 3 with the entities of R and G as entries. The first
        // entry, R, is also stored as "entity"; a goal that names no letters has empty entries and
        // no "entity".
        auto words = Words(line);
        RawObjectiveData goal{{}, {{"goal", std::stoi(words.at(2))}, {"entries", Json::array()}}};
        FromJson(Json(words[1]), goal.type);
        for (const std::string& name : words | std::views::drop(3))
            goal.data["entries"].push_back(ToJson(Find(name).entity));
        if (words.size() > 3) goal.data["entity"] = goal.data["entries"][0];
        return goal;
    }

    // New tokens come in at the top: the letters of `spawned` one after another, then the last one always.
    RawGridData ToGrid(const Rows& rows, const std::vector<std::string>& spawned) const {
        // The first row sets the width; a shorter row further down throws from at().
        int height = (int)rows.size(), width = (int)rows[0].size();
        RawGridData grid{.width = width, .height = height, .defaultDistributionSet = "set"};
        grid.distributionSets = {{.id = "set"}};
        grid.spawnerConfigurationSets.emplace_back();
        for (const std::string& name : spawned) grid.distributionSets[0].fixedItems.push_back({Find(name).entity, 1});
        if (!spawned.empty())
            grid.distributionSets[0].randomItems = {{.entity = Find(spawned.back()).entity, .probability = 1}};
        std::vector<GridIndex> taken;
        // Goes through each column from the bottom up, columns from the left. Place depends on
        // this: the first cell it meets of a large entity has to be its lower left one.
        for (int x = 0; x < width; ++x)
            for (int y = 0; y < height; ++y) {
                // Turns the drawing over: of three rows, rows[0] is y = 2 and rows[2] is y = 0.
                const std::string& text = rows[height - 1 - y].at(x);
                // A hole gets no tile at all, and so no spawner in the top row either, while "."
                // is a tile with nothing on it.
                if (text == "#") continue;
                grid.tiles.push_back({"BoardTile", {{x, y}}, {}});
                if (y == height - 1 && !spawned.empty())
                    grid.tiles.push_back({"SpawnerTile", {{x, y}}, {{Property::SpawnerConfigurationSet, "set"}}});
                if (text != ".")
                    for (const std::string& name : Words(text, '/')) Place(name, {x, y}, taken, grid);
            }
        return grid;
    }

    std::string Print(const GridResolver& board) const {
        Rows rows;
        for (int y = board.Layout.Height - 1; y >= 0; --y) {
            auto& row = rows.emplace_back();
            for (int x = 0; x < board.Layout.Width; ++x)
                row.push_back(CellText({x, y}, board.CurrentResolutionStage().model));
        }
        return Join(rows);
    }

    // Pads each cell to the widest on the board plus one space, but not the last in a row, so no
    // line ends in spaces. With "C2" as the widest, "R" takes three characters. Comparing
    // addresses finds the last cell even where others hold the same text.
    static std::string Join(const Rows& rows) {
        std::size_t width = 0;
        for (auto& row : rows)
            for (auto& cell : row) width = std::max(width, cell.size());
        std::string text;
        for (auto& row : rows) {
            for (auto& cell : row) text += fmt::format("{:<{}}", cell, &cell == &row.back() ? 0 : width + 1);
            text += '\n';
        }
        return text;
    }

private:
    void Place(const std::string& text, GridIndex cell, std::vector<GridIndex>& taken, RawGridData& grid) const {
        auto& letter = Find(text.substr(0, text.find_first_of("0123456789")));
        // Only large letters look at `taken`, so a small one can share a cell with a large one, as
        // in "K/R".
        if (letter.width * letter.height > 1 && Contains(taken, cell)) return;  // a further cell of a large one
        GridEntityData& entity = grid.tokens.emplace_back(EntityOf(text));
        // Extends to the right and upwards from the cell it was first met in.
        for (int x = 0; x < letter.width; ++x)
            for (int y = 0; y < letter.height; ++y) entity.GridIndices.push_back(cell + CoordinateOffset{x, y});
        if (entity.GridIndices.size() > 1)
            taken.insert(taken.end(), entity.GridIndices.begin(), entity.GridIndices.end());
    }

    // Tiles are left out, as a cell that has nothing else is shown as ".". Entities that share a
    // cell are joined by "/" in the order the model gives them.
    std::string CellText(GridIndex cell, const GridEntityModel& model) const {
        std::string text;
        for (const GridEntity& entity : model.At(cell)) {
            if (entity.GridEntityTemplateID == "BoardTile" || entity.GridEntityTemplateID == "SpawnerTile") continue;
            text += (text.empty() ? "" : "/") + (entity.GridEntityTemplateID == "Gap" ? "#" : NameOf(entity, model));
        }
        return text.empty() ? "." : text;
    }

    // A letter must have the entity's template, and its text properties must all hold; the others
    // only add to the score. The start at -1 lets a letter without properties win with a score of
    // 0. If no letter fits, the template's name is printed. Health, where there is any, follows
    // the name: K with health 1 becomes "K1".
    std::string NameOf(const GridEntity& entity, const GridEntityModel& model) const {
        const Letter* best = nullptr;
        std::ptrdiff_t mostInCommon = -1;
        for (const Letter& letter : all) {
            auto& wanted = letter.entity.Properties;
            auto holds = [&](auto& property) { return model.Properties(entity).Holds(property); };
            if (letter.entity.TemplateID != entity.GridEntityTemplateID) continue;
            if (std::ranges::any_of(wanted, [&](auto& property) { return property.IsText() && !holds(property); }))
                continue;
            if (auto inCommon = std::ranges::count_if(wanted, holds); inCommon > mostInCommon)
                best = &letter, mostInCommon = inCommon;
        }
        auto health = model.TryGetProperty(Property::Health, entity);
        return (best ? best->name : entity.GridEntityTemplateID.ToText()) + (health ? std::to_string(*health) : "");
    }

    std::vector<Letter> all;
};

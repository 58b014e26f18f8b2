/*
 * Compares two ways of grouping tokens on tiny boards written as text. ColouredBoard builds the
 * model from the rows, both groupings run on its entities, and Print turns their maps into a line
 * of text. One grouping follows connections between neighbouring cells, the other gathers a
 * category wherever its cells lie.
 */
#include "game/board/model/GridConnections.h"

#include <gtest/gtest.h>

namespace {
// "RR\nBR": a token in each cell, but for "."; "<" is a further cell of the one on its left.
struct ColouredBoard {
    explicit ColouredBoard(const std::vector<std::string>& rows)
        : layout(int(rows[0].size()), int(rows.size())),
          model(layout) {
        for (GridIndex cell : layout.GridIndices()) {
            // Past the right edge it answers '.', which ends the search for further cells of a
            // wide token without a check of its own.
            auto letterAt = [&](int x) { return x < layout.Width ? rows[layout.Height - 1 - cell.y][x] : '.'; };
            if (letterAt(cell.x) == '.' || letterAt(cell.x) == '<') continue;
            GridIndexList cells = {cell};
            for (int x = cell.x + 1; letterAt(x) == '<'; ++x) cells.push_back({x, cell.y});
            const NumericID id{count++};
            model.AddEntity({id, "Token", cells});
            model.SetProperty(Property::MatchCategory, id, Name(std::string(1, letterAt(cell.x))));
        }
        // The set holds pointers into the model, so it is filled after the last AddEntity, when no
        // further insertion can move the entities.
        for (const GridEntity& entity : model.Entities()) entities.push_back(&entity);
    }
    // A group each: its category, its cells, its box, and the connections of the box's cells, row by row from the top.
    static std::string Print(const std::vector<ConnectionMap>& maps) {
        std::string text;
        for (const ConnectionMap& map : maps) {
            text += fmt::format("{}{} at {},{}:", map.category.ToText(), map.count, map.origin.x, map.origin.y);
            // y has already been lowered when the body runs, so the step adds "/" after each row
            // but the bottom one, which gets a space.
            for (int y = map.height; y-- > 0; text += y ? "/" : " ")
                for (int x = 0; x < map.width; ++x) {
                    std::string ways;
                    // The first letter of each direction is enough: "RU" is a cell joined to its
                    // right and upper neighbours.
                    for (Direction way : GridLayout::AdjacencyDirections)
                        if (map.connections[{x, y}].Get(way)) ways += fmt::format("{}", way)[0];
                    text += " " + (ways.empty() ? "-" : ways);
                }
        }
        return text;
    }
    std::uint32_t count = 0;
    GridLayout layout;
    GridEntityModel model;
    GridEntitySet entities;
};
}

TEST(GridConnections, JoinNeighboursOfOneCategory) {
    // A token joined to nothing is left out of the connected groups, so "RBR" gives none, while by
    // category its two R share a box three cells wide with no connections in it. The count is of
    // cells: the single wide token in "R<B" is R2, its halves joined to each other.
    struct {
        std::vector<std::string> rows;
        const char *connected, *byCategory;
    } const cases[] = {
        {{"B.", "RR"}, "R2 at 0,0: R L ", "R2 at 0,0: R L B1 at 0,1: - "},
        {{"R.", "RR"}, "R3 at 0,0: D -/ RU L ", "R3 at 0,0: D -/ RU L "},
        {{"RBR"}, "", "R2 at 0,0: - - - B1 at 1,0: - "},
        {{"R<B"}, "R2 at 0,0: R L ", "R2 at 0,0: R L B1 at 2,0: - "},
    };
    for (auto& [rows, connected, byCategory] : cases) {
        ColouredBoard board(rows);
        EXPECT_EQ(board.Print(GroupByConnections(board.entities, board.layout, board.model)), connected) << rows[0];
        EXPECT_EQ(board.Print(GroupByCategory(board.entities, board.layout, board.model)), byCategory) << rows[0];
    }
}

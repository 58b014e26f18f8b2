#pragma once
// A board by its colours.  These stay in the order in which they first came.
#include "GridEntity.h"
#include "GridLayout.h"

struct EntitiesByMatchCategory {
    using Entry = std::pair<Name, std::vector<GridEntity>>;
    std::vector<Entry> Entries;

    std::vector<Entry> GetOrderedMatchCategoriesByFrequency() const;  // the most frequent first
};

class MappedMatchCategories {
public:
    explicit MappedMatchCategories(const GridLayout& layout) : layout(layout) {}

    void ApplyMatchCategoryAtGridIndex(Name category, GridIndex cell);
    bool HasMatchCategoryAtGridIndex(Name category, GridIndex cell) const;
    std::optional<Name> At(GridIndex cell) const;  // the first one that was applied to the board and is there

private:
    struct Entry {
        Name category;
        CellTable<char> isAt;
    };
    GridLayout layout;
    std::vector<Entry> mappedEntries;
};

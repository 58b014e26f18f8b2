/*
 * Sorts colour groups by size, and keeps one table of cells for each colour. A cell can be marked
 * under several colours; the order in which colours were first applied then decides which one At
 * returns.
 */
#include "MatchCategoryMaps.h"

std::vector<EntitiesByMatchCategory::Entry> EntitiesByMatchCategory::GetOrderedMatchCategoriesByFrequency() const {
    auto ordered = Entries;
    // A stable sort leaves colours with equal counts in the order in which they came.
    std::ranges::stable_sort(ordered, std::greater(), [](const Entry& entry) { return entry.second.size(); });
    return ordered;
}

void MappedMatchCategories::ApplyMatchCategoryAtGridIndex(Name category, GridIndex cell) {
    auto entry = std::ranges::find(mappedEntries, category, &Entry::category);
    if (entry == mappedEntries.end()) entry = mappedEntries.insert(entry, {category, CellTable<char>(layout)});
    entry->isAt[cell] = true;
}

bool MappedMatchCategories::HasMatchCategoryAtGridIndex(Name category, GridIndex cell) const {
    auto entry = std::ranges::find(mappedEntries, category, &Entry::category);
    return entry != mappedEntries.end() && entry->isAt[cell];
}

std::optional<Name> MappedMatchCategories::At(GridIndex cell) const {
    for (const Entry& entry : mappedEntries)
        if (entry.isAt[cell]) return entry.category;
    return {};
}

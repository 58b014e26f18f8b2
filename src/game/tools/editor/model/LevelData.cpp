/*
 * Splits a raw level into editable boards and a record of the rest, joins them again, and prints
 * the result as text.
 */
#include "LevelData.h"

LevelData::LevelData(RawLevelData raw) : record(std::move(raw)) {
    (void)LossCondition();
    if (record.gameplay.data.grids.empty()) throw DataError("gameplay.data.grids: the level has no board");
    // Taking the boards out leaves the record's list empty, which ToRaw relies on when it appends
    // them.
    for (RawGridData& grid : std::exchange(record.gameplay.data.grids, {})) try {
            Grids.emplace_back(std::move(grid));
        } catch (const DataError& error) {
            // A board that throws is not added, so the size of Grids is the index of the failing
            // one.
            throw DataError(fmt::format("gameplay.data.grids[{}]: {}", Grids.size(), error.what()));
        }
}

RawLevelData LevelData::ToRaw() const {
    RawLevelData raw = record;
    raw.gameplay.type = GameplayType::MatchThree;
    for (const GridData& grid : Grids) raw.gameplay.data.grids.push_back(grid.ToRaw());
    return raw;
}

std::string SerializeLevel(const RawLevelData& level) {
    Json json = ToJson(level, {.nulls = false});
    // Entities without properties are written without the key, not with an empty list.
    for (Json& grid : json["gameplay"]["data"]["grids"])
        for (const char* list : {"tiles", "tokens"})
            for (Json& entity : grid[list])
                if (entity["properties"].empty()) entity.erase("properties");
    return PrintJson(json) + "\n";
}

#pragma once
// Questions about a board that several rules ask.
#include "GridEntityModel.h"

// What stands in a container: the first other entity on its first cell that is no board tile.
const GridEntity* TryGetContainedEntity(const GridEntityModel& model, const GridEntity& container);

// What an editor takes away at a cell: of the templates that must be named, the first entity of just that one; for any
// other name the topmost entity that need not be named.
const GridEntity* FindEntityWithTemplateID(const GridEntityModel& model, GridIndex cell, Name templateID,
                                           std::span<const Name> notAutoRemovedTemplateIDs);

struct GridBounds {
    GridIndex origin;  // the lowest, leftmost cell
    int width = 0, height = 0;
};
GridBounds GetBoundsOfEntities(std::span<const GridEntity> entities);  // of all their cells; there is at least one

// The cells of the outermost column on that side; all of them for any other direction.
std::vector<GridIndex> GetOuterIndices(const GridIndexList& cells, Direction edge);

bool HasShuffleablableTokens(const GridEntityModel& model);

// How many entities fit the descriptions; one that fits several counts for each.
int GetGridEntityCountOfEntityTypes(std::span<const GridEntityData> descriptions, const GridEntityModel& model);

// Whether two descriptions name the same kind with the same properties.  The second one may have more of them, but not
// be the only one to have any.
bool HaveIdenticalProperties(const GridEntityData& a, const GridEntityData& b);

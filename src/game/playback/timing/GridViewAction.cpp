/*
 * Describes an action for the log by its entity, or with an empty text if it has none.
 */
#include "GridViewAction.h"

std::string IGridViewAction::ToString() const {
    if (!Entity) return "";
    return fmt::format("{}#{}, Origin {}", Entity.GridEntityTemplateID.ToText(), Entity.ID.Value,
                       Entity.Origin().ToString());
}

/*
 * Passes a record's questions on to the running game's PlayerTargeting, and names the record's
 * fields for whoever reads or lists them.
 */
#include "ValidationCriteria.h"

#include "PlayerTargeting.h"
#include "RuleFields.h"
#include "game/framework/Refs.h"

bool ValidationCriteria::IsValid(bool forceUpdateCache, std::int64_t currentTime) const {
    Ref<PlayerTargeting> targeting = Project().PlayerTargeting;
    // While there is no PlayerTargeting, nobody fits.
    return targeting && targeting->IsValid(*this, forceUpdateCache, currentTime);
}

ValidationCriteria::Report ValidationCriteria::ValidationList(bool forceUpdateCache, std::int64_t currentTime) const {
    return Project().PlayerTargeting->ValidationList(*this, forceUpdateCache, currentTime);
}

void ValidationCriteria::Describe(Fields& fields) {
    // The visitor here is `fields` itself, so a rule added to ForEachRule is described without a
    // change here. The members below are not in that list and need their own lines.
    ForEachRule(*this, fields);
    fields("MinSecondsOnCurrentLevel", MinSecondsOnCurrentLevel);
    fields("MaxSecondsOnCurrentLevel", MaxSecondsOnCurrentLevel);
    fields("LivesRefillsPurchased", LivesRefillsPurchased);
    fields("PlayOnsPurchased", PlayOnsPurchased);
}

/*
 * Reads another player's profile, leaving it blank on a DataError or a non-object, and sets gmId
 * last so that the written data cannot decide it.
 */
#include "OthersProfile.h"

ServerPlayerProfile ReadOthersProfile(const Json& written, const std::string& playerId) {
    ServerPlayerProfile profile;
    try {
        if (written.is_object()) FromJson(written, profile);
    } catch (const DataError&) { profile = {}; }
    profile.gmId = playerId;
    return profile;
}

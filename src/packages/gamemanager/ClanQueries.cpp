/*
 * Turns search criteria into query text, leaving out empty strings and unset optionals, so that
 * the server sees only what was asked for.
 */
#include "ClanQueries.h"

static void AddGiven(HttpQueryStringCollection& query, const char* name, const std::string& value) {
    if (!value.empty()) query.Add(name, value);
}

static void AddGiven(HttpQueryStringCollection& query, const char* name, std::optional<int> value) {
    if (value) query.Add(name, std::to_string(*value));
}

std::string ClansSearchParameters::BuildQueryString() const {
    HttpQueryStringCollection query;
    AddGiven(query, "locale", Locale);
    AddGiven(query, "language", Language);
    // Tests whether a value was given, not the value itself: false is still sent, as 0.
    if (Active) query.Add("active", *Active ? "1" : "0");
    AddGiven(query, "min_members", MinMembers);
    AddGiven(query, "max_members", MaxMembers);
    AddGiven(query, "name", Name);
    AddGiven(query, "size", BatchSize);
    if (RequiresApproval) query.Add("requires_approval", *RequiresApproval ? "true" : "false");
    AddGiven(query, "player_level", PlayerLevel);
    return query.ToText();
}

std::string RecommendedClansQuery::BuildQueryString() const {
    HttpQueryStringCollection query;
    AddGiven(query, "language", language);
    AddGiven(query, "locale", locale);
    // A plain int becomes a filled optional here, so the level is sent even when it is 0.
    AddGiven(query, "player_level", playerLevel);
    return query.ToText();
}

#pragma once
#include "UrlEncoder.h"

// What a search for clans asks for; what is not given does not matter.
struct ClansSearchParameters {
    std::string Name, Language, Locale;
    std::optional<int> MinMembers, MaxMembers;
    std::optional<bool> RequiresApproval, Active;
    std::optional<int> BatchSize = 25, PlayerLevel;
    bool operator==(const ClansSearchParameters&) const = default;

    std::string BuildQueryString() const;
};

// By what the server chooses the clans that it recommends to a player.
struct RecommendedClansQuery {
    std::string language, locale;
    int playerLevel = 0;

    std::string BuildQueryString() const;
};

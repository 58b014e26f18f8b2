#pragma once
#include "base/Base.h"

// The badges that clans can have: data/MetaGameConfigs/ClanBadges.json.  All pictures are given by name.  An id comes
// from other players' programs, and is only ever looked up here.
class ClanBadgesData : public Tracked {
public:
    struct Badge {
        std::string id, picture;
        void Describe(Fields& fields) {
            fields("id", id).Required();
            fields("picture", picture).Required();
        }
    };
    const std::vector<Badge>& Badges() const { return badges; }
    std::string PictureOf(const std::string& id) const {  // that of the default badge for an unknown id
        auto found = std::ranges::find(badges, id, &Badge::id);
        return found == badges.end() ? defaultBadge : found->picture;
    }
    void Describe(Fields& fields) {
        fields("defaultBadge", defaultBadge).Required();
        fields("badges", badges).Required();
    }

private:
    std::string defaultBadge;
    std::vector<Badge> badges;
};

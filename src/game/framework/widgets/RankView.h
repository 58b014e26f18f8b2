#pragma once
#include "ActionTooltip.h"
#include "AvatarView.h"

// One place of a leaderboard: the component of Frames/RankRow and of each cake in Frames/RankCakes.
class RankView : public Component {
public:
    struct Entry {
        int rank = 0;              // 0: not ranked yet
        std::string name, detail;  // shown literally, since players write them
        std::string face;          // a picture
        int level = 0;
        std::int64_t score = 0;
        std::optional<int> change = {};  // places gained; negative when lost
        bool isOwn = false, isNew = false;
        std::string scoreText = {};                       // in place of the number; already localised
        std::vector<ActionTooltip::Action> actions = {};  // for who presses it
        std::optional<bool> isLeader = {};                // of a clan: wears a crown
        int trophies = 0;                                 // beside the score
        int place = 0;                                    // in the list: shown for who has no rank
    };

    void Show(const Entry& entry);
    void Created() override;
    void Describe(Fields& fields) override;

private:
    std::vector<ActionTooltip::Action> actions;
    Ref<AvatarView> avatar;
    Ref<Label> number, name, score;
    Ref<Label> detail;  // an event's table has none
    Ref<Image> card;    // a cake has none
    Ref<Label> change;
    Ref<Image> arrow;
    Ref<SceneObject> trophies;  // only the leaderboards' page has these
    Ref<Label> trophyCount;
};

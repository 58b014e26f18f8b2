#pragma once
// What a blocker has let go of, an egg from its tray say, waits here for the flight that takes it to a goal.
#include "game/playback/grid/GridEntityView.h"

class ObjectiveTokenViewQueue : public EntityViewComponent {
public:
    struct Settings : ViewComponentSettings<ObjectiveTokenViewQueue> {};
    ObjectiveTokenViewQueue(GridEntityView& view, const Settings&) : EntityViewComponent(view) {}

    // The part is gone from the view, and waits in its queue if it has one.
    static void Disconnect(GridEntityView& view, const std::string& part);
    bool TryHandOver(GridEntityView& token);  // which takes the place and picture of the one that has waited longest

private:
    struct Waiting {
        std::string picture;
        Vec2 place;
    };
    std::deque<Waiting> tokenViewQueue;
};

// A blocker that lets go of its last token before it goes itself.
struct TokenAnimRemoveSpawnTokenInfo : BaseTokenPlaybackInformation {
    ClipRef spawnTokenClip, removeAnimation;
    std::string tokenToDisconnect;  // a part of the view
    void Describe(Fields& fields) override;

    // Where a state of the view has that value, the colour that hit it say, its clip and its token count.
    std::pair<ClipRef, std::string> GetSpawnTokenClipAndTokenToDisconnect(const GridEntityView& view,
                                                                          Name propertyValue) const;
};

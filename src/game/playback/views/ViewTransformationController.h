#pragma once
// Shows the state that an entity is in: how hurt it is, which side is up, whether it is open.  The first entry that
// fits the entity's properties is shown:
//     "ViewTransformationController": {"entries": [
//       {"properties": "Health=2", "picture": "melon-half", "spawnClip": "Hit"},
//       {"properties": "Health=1 InitialHealth=3", "pictures": {"lid": ""}, "spawnClip": "Hit", "idleClip": "Boil"}]}
// Pictures that an entry does not name are as they were made.
#include "game/playback/grid/GridEntityView.h"

// What an entity must have, all of it: "Health=1 SplitOrientation=A".  "" fits always.
struct StateProperties {
    std::vector<GridEntityPropertyData> all;

    bool Fit(const GridEntityProperties& properties) const;
    bool operator==(const StateProperties&) const = default;
    std::string ToText() const;
    static StateProperties FromText(const std::string& text);
};

ENUM(StateTransitionMode, FirstMatch, CyclicFirstMatch, Rotary);  // the last one finds its entries as the first does

class ViewTransformationController : public EntityViewComponent {
public:
    struct StateEntry {
        StateProperties properties;
        StateProperties enterProperties;              // CyclicFirstMatch: the state from which this one is reached
        std::optional<std::string> picture;           // of the part without a name
        std::map<std::string, std::string> pictures;  // of others; "": it is hidden
        ClipRef spawnClip, idleClip;                  // when it comes to this state, and while it stays there
        std::string collectibleTokenToDisconnect;     // a part that leaves for a goal when that clip is over
        std::map<std::string, std::string> AllPictures() const;
        void Describe(Fields& fields);
    };
    struct Settings : ViewComponentSettings<ViewTransformationController> {
        std::vector<StateEntry> entries;
        ClipRef spawnClip;  // of those that name none
        StateTransitionMode stateTransitionMode{};
        // Several hits at once are shown beside each other, each that much later.
        bool allowMultiTransformAnims = false;
        float multiTransformDelayPerAnim = 0;
        bool transformsOffBoard = false;                       // it may fall while the clip still plays
        bool alwaysReportRemainingPlayableTimeAsZero = false;  // the next move does not wait for the clip
        void Describe(Fields& fields) override;
    };
    ViewTransformationController(GridEntityView& view, const Settings& settings)
        : EntityViewComponent(view),
          settings(settings) {}
    void Setup(const GridEntity& entity, const GridEntityModel& model) override;
    const Settings& settings;

    // What is shown, at once or with its clip, and how long that takes.
    Event<GridEntityProperties, bool, float> OnViewTransformationRefreshed;

    // Moves on to the state, in the order in which things happen; it is shown when its time has come.
    const StateEntry* GetDataForState(const GridEntityProperties& properties);
    void RefreshState(const StateEntry* state, const GridEntityProperties& properties, bool immediate, int counter = 0);
    const ClipRef& SpawnClipOf(const StateEntry& state) const {
        return state.spawnClip ? state.spawnClip : settings.spawnClip;
    }
    float RemainingPlaybackTime() const {
        return settings.alwaysReportRemainingPlayableTimeAsZero ? 0 : view.TimeLeftOf(LastPlayedClip);
    }
    void DisableTransformations();

private:
    const StateEntry* NextInCycle(const GridEntityProperties& properties) const;
    void Show(const StateEntry& state, bool immediate);

    const StateEntry *current = nullptr, *shown = nullptr;
    const ViewClip* LastPlayedClip = nullptr;  // of those that come with a state
    int playbackCounter = 0;
    bool isDisabled = false;
};

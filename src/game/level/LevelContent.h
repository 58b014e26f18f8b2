#pragma once
#include "game/level/hud/MatchGameEnvironmentProviders.h"
#include "game/level/hud/ToastViewFactory.h"
#include "game/playback/BoardPlayback.h"

class GlobalRemoteSettingsProvider;

// What is cooked in a level against the clock, by the level's timeAttackViewId.
struct NamedTimeAttackObjectiveView {
    std::string name;
    std::string animation, icon;  // screens
    std::string picture;          // among the goals of a popup
    void Describe(Fields& fields);
};

// The pictures that stand for goals.  A goal that has none shows what it is about as it looks on the board.
struct ObjectiveViewSettings {
    std::map<std::string, std::string> objectiveViews;  // by the name of the goal's view: "StaticBlocker"
    std::vector<NamedTimeAttackObjectiveView> timeAttackObjectiveViews;

    const NamedTimeAttackObjectiveView* FindTimeAttackView(const std::string& name) const;
    void Describe(Fields& fields);
};

// What all levels share.
struct LevelContent {
    // Throws DataError.  The rules may be there already.
    LevelContent(const BoardContent::ReadFile& readFile, const GlobalRemoteSettingsProvider& settings,
                 std::shared_ptr<const MatchContent> match = nullptr);
    void TakeSettings(const BoardContent::ReadFile& readFile,
                      const GlobalRemoteSettingsProvider& settings);  // renews `match`

    std::shared_ptr<const MatchContent> match;
    PlaybackContent playback;
    ObjectiveViewSettings objectiveViewSettings;
    MatchGameEnvironmentProviderSettings environments;
    ToastViewFactory toastViewFactory;

    std::string PictureOf(const GameObjective& objective) const;  // "": there is none

private:
    std::vector<std::shared_ptr<const MatchContent>> earlier;  // a popup that is open may point into them
};

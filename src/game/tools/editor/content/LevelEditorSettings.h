#pragma once
#include "game/board/model/GridEntityProperties.h"
#include "game/level/hud/ToastViewFactory.h"

// The editor's own settings: what a new level begins with, where files go, and how test runs behave.
struct LevelEditorSettings {
    static constexpr auto file = "Settings/LevelEditorSettings";

    // A property that the panel offers for pieces.
    struct EditableProperty {
        std::string name, caption;
        std::string value;                 // when it is added to a piece
        std::vector<std::string> choices;  // none: any value of its type
        bool isList = false;               // several of the choices, with commas between them

        GridEntityPropertyData With(const std::string& text) const;  // throws DataError
        void Describe(Fields& fields);
    };
    struct LevelEditorWinStreakBoost {
        std::string Boost;
        int Quantity = 0;
        void Describe(Fields& fields);
    };
    struct LevelEditorWinStreakLevel {
        std::vector<LevelEditorWinStreakBoost> Boosts;
        void Describe(Fields& fields) { fields("Boosts", Boosts); }
    };

    std::string LevelFilesPath, LevelImagesPath;  // from the data folder
    Json overridePrefabs = Json::array();         // views in place of the game's, as in GridEntityViews.json
    int defaultMovesCount = 20, defaultTimeLimitSeconds = 60;
    std::vector<int> defaultDishObjectiveValues;
    std::string defaultTimeAttackViewId;
    std::vector<std::string> timeAttackDescriptions;       // keys of localised texts; the first is the default
    std::vector<Name> notAutomaticallyRemovedTemplateIds;  // erased only while they are chosen in the palette
    std::vector<EditableProperty> properties;

    ToastViewFactory::LossToastSettings lossToast;
    std::vector<LevelEditorWinStreakLevel> LevelEditorWinStreak;
    bool AllowMovesAfterLevelLost = false;

    std::map<std::string, int> GetLevelEditorWinStreakBoostsForLevel(int level) const;  // from 1
    void Describe(Fields& fields);
};

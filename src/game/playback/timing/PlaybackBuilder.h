#pragma once
// Turns what happened in a move into view actions with their times.  Each kind of record has a function that adds its
// actions, in a file of actions/:
//     void AddPauseViews(RecordViews& views) {
//         views.Add<EntityPauseData>([](StagePlayback& stage, auto& pause) {
//             stage.Add<Pause>(pause.SyncKey, pause.entity, pause.duration);
//         });
//     }
#include "GravitySync.h"
#include "GridDirector.h"
#include "MappedTimeModel.h"
#include "StaggerDataInformation.h"
#include "game/board/resolution/GridResolver.h"
#include "game/playback/PlaybackSettings.h"
#include "game/playback/grid/GridView.h"
#include "game/playback/templates/ViewRecords.h"

class StagePlayback;

class RecordViews {
public:
    static const RecordViews& All();
    template<class Record, class Show> void Add(Show) {  // a lambda without captures
        show[int(Record::ActionType)] = [](StagePlayback& stage, const ResolutionAction& record) {
            Show()(stage, static_cast<const Filed<Record>&>(record));
        };
    }
    void Show(StagePlayback& stage, const ResolutionAction& record) const {
        if (auto function = show[int(record.ActionType)]) function(stage, record);
    }

private:
    void (*show[int(ResolutionActionType::ClaimedEventObjective) + 1])(StagePlayback&, const ResolutionAction&) = {};
};

class PlaybackBuilder {
public:
    using Stages = std::vector<std::shared_ptr<const GridResolutionStage>>;

    PlaybackBuilder(GridView& gridView, const PlaybackSettings& settings, Match3UI& match3UI, GridDirector& director)
        : gridView(gridView),
          settings(settings),
          match3UI(match3UI),
          director(director) {}

    // All stages of a move.  What still moves from the one before goes on.
    void Build(Stages stages, const std::optional<PlayerInputActionData>& input, MappedTimeModel& timeModel);
    const Stages& ShownStages() const { return *stages; }
    void ForgetStages() { stages = std::make_shared<Stages>(); }

    GridView& gridView;
    const PlaybackSettings& settings;
    Match3UI& match3UI;

    // ---- What one move keeps from stage to stage ----
    struct FallingInfo {
        float velocity = 0, distance = 0;  // cells a second, cells
    };
    std::unordered_map<std::uint32_t, FallingInfo> m_currentFallingInfoPerGridEntity;
    std::unordered_map<std::uint32_t, float> m_fallngEndTimesPerGridEntity;  // also of the move before
    std::vector<GravitySyncGroup> m_gravitySyncGroups;
    std::vector<std::shared_ptr<IGridViewAction>> batch;  // all of the move, as they were added

private:
    void CarryFallsOver(MappedTimeModel& timeModel);
    void AddFailedInput(const PlayerInputActionData& input);

    GridDirector& director;
    std::shared_ptr<const Stages> stages = std::make_shared<Stages>();
};

// Adds the view actions of one stage.
class StagePlayback {
public:
    StagePlayback(PlaybackBuilder& builder, std::shared_ptr<const PlaybackBuilder::Stages> stages, int index,
                  MappedTimeModel& timeModel);
    bool Populate();  // false: a record could not be shown

    PlaybackBuilder& builder;
    GridView& gridView = builder.gridView;
    const PlaybackSettings& settings = builder.settings;
    Match3UI& match3UI = builder.match3UI;
    MappedTimeModel& timeModel;
    const GridResolutionStage& stage;
    const GridEntityModel& nextModel;  // the board after this stage
    const int index;
    float heroChainTime, boostChainTime;  // when the last of them began, or all that came before was over
    std::unordered_map<std::uint32_t, Ref<GridEntityView>> replacedViews;  // of entities that turn into others here

    // Makes an action, gives it its time and books it.  Those of one key start together; 0: by itself.
    template<class T, class... Args> T& Add(int syncKey, Args&&... args) {
        return Add(syncKey, std::make_shared<T>(*this, std::forward<Args>(args)...));
    }
    template<class T> T& Add(int syncKey, std::shared_ptr<T> action) {
        AddStageViewAction(syncKey, action);
        return *action;
    }

    bool WillEntityMoveInNextStage(NumericID entity) const;
    float StaggerOf(std::span<const GridIndex> cells);  // how long after its source the wave reaches the first of them
    void MarkClearedForGravitySync(std::span<const GridIndex> cells);
    void AddGravitySyncGroup(std::vector<GridIndex> cells);
    void AddDamage(const GridDamageData& damage);
    void SynchronizeBoard();  // all that follows comes after all that is booked

private:
    void AddStageViewAction(int syncKey, std::shared_ptr<IGridViewAction> action);
    void AddMarker(GridViewActionType type, std::span<const GridIndex> cells, float time);
    std::vector<const ResolutionAction*> RecordsInOrder() const;

    void SynchronizeRemovals();
    void CalculateStaggers();
    bool HasMovements() const;
    void ReleaseGravitySyncGroups(bool force);

    const std::shared_ptr<const PlaybackBuilder::Stages> stages;
    const GridResolutionStage *previous, *next;
    StaggerTimes staggers;
    struct Synced {
        int key;
        float start;
        std::vector<IGridViewAction*> actions;
    };
    std::vector<Synced> synced;
};

#pragma once
// Shows a level's board: what the match controller hands over becomes view actions, and the director plays them.
#include "game/match/MatchGameController.h"
#include "game/playback/grid/BoardIdleAnimationService.h"
#include "game/playback/grid/ScreenShakeController.h"
#include "game/playback/timing/PlaybackBuilder.h"

// The data of all boards, read once.
struct PlaybackContent {
    explicit PlaybackContent(const BoardContent::ReadFile& readFile);  // throws DataError

    PlaybackSettings playbackBuilderSettings;
    GridView::Settings gridViewSettings;
    BoardIdleAnimationService::Settings boardIdleSettings;
    std::vector<ScreenShakeConfiguration> screenShakeConfigurations;
    std::shared_ptr<const EntityViewTable> views;
};

class BoardPlayback : public IPlayback {
public:
    // The board stands in the middle of the room's rectangle.
    BoardPlayback(const PlaybackContent& content, SceneObject& room, Match3UI& match3UI);
    ~BoardPlayback() override;

    void Update(float seconds) {  // every frame
        director.Update(seconds);
        idleAnimations.Update(director, seconds);
    }
    GridView& View() const { return *view; }
    PlaybackSettings settings;  // changes count from the next move on
    GridDirector director;
    BoardIdleAnimationService idleAnimations;

    void ShowBoard(const GridResolver& resolver) override;
    void Show(const ResolutionWorker::Stages& stages) override;
    bool HasIncompleteActions() const override { return director.HasIncompleteActions(); }
    bool IsMoreGridResolvingEnabled() const override;
    void ResetForNewGridResolving() override {
        timeModel->ResetForNewGridResolving();
        idleAnimations.OnInputSucceeded();
    }
    void SkipHeroMode() override;

private:
    void OnPlaybackComplete();
    Ref<GridView> view;
    PlaybackBuilder builder;
    std::optional<MappedTimeModel> timeModel;
    const GridResolver* resolver = nullptr;
};

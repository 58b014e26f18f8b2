#pragma once
// Shows a level's board: what the match controller hands over becomes view actions, and the director plays them.
#include "PlaybackBuilder.h"
#include "ScreenShakeController.h"
#include "game/match/MatchGameController.h"

// The data of all boards, read once.
struct PlaybackContent {
    explicit PlaybackContent(const BoardContent::ReadFile& readFile);  // throws DataError

    PlaybackSettings playbackBuilderSettings;
    GridView::Settings gridViewSettings;
    std::vector<ScreenShakeConfiguration> screenShakeConfigurations;
    std::shared_ptr<const EntityViewTable> views;
};

class BoardPlayback : public IPlayback {
public:
    // The board stands in the middle of the room's rectangle.
    BoardPlayback(const PlaybackContent& content, SceneObject& room, Match3UI& match3UI);
    ~BoardPlayback() override;

    void Update(float seconds) { director.Update(seconds); }  // every frame
    GridView& View() const { return *view; }
    GridDirector director;

    void ShowBoard(const GridResolver& resolver) override;
    void Show(const Range& range) override;
    bool HasIncompleteActions() const override { return director.HasIncompleteActions(); }
    bool IsMoreGridResolvingEnabled() const override;
    void ResetForNewGridResolving() override { timeModel->ResetForNewGridResolving(); }
    void SkipHeroMode() override { director.RemoveActionsForSkippingHeroMode(builder.ShownStages()); }

private:
    PlaybackSettings settings;
    Ref<GridView> view;
    PlaybackBuilder builder;
    std::optional<MappedTimeModel> timeModel;
    const GridResolver* resolver = nullptr;
};

/*
 * Reads the data for showing boards and carries the resolver's stages over to the view. ShowBoard
 * has to come first, because it sets the resolver and the time model that Show and
 * IsMoreGridResolvingEnabled use unchecked. Show has the builder prepare the stages for playback;
 * when the director reports completion, the views are matched to the last stage's model and the
 * stages are forgotten.
 */
#include "BoardPlayback.h"

#include "base/MadeOfFiles.h"

static std::shared_ptr<const EntityViewTable> ReadViews(const BoardContent::ReadFile& readFile) {
    auto read = [&](const std::string& name) { return ParseJson(readFile(name).value_or("{}")); };
    Json table = read("GridEntityViews");
    for (const char* name : {"BlockerViews", "SpecialViews"}) {  // of one form
        Json more = read(name);
        // Lists under the same key are joined, 3 entries and 2 more making 5. Objects are merged,
        // and there the later file wins where a name occurs twice.
        for (auto part = more.begin(); part != more.end(); ++part)
            if (part->is_array())
                table[part.key()].insert(table[part.key()].end(), part->begin(), part->end());
            else
                table[part.key()].update(*part);
    }
    try {
        return std::make_shared<EntityViewTable>(table);
    } catch (const DataError& error) { throw DataError(std::string("GridEntityViews: ") + error.what()); }
}

PlaybackContent::PlaybackContent(const BoardContent::ReadFile& readFile) {
    // A missing file counts as an empty object, and a missing section leaves its member as it was
    // initialised.
    Json settings = ParseJson(readFile("Settings/MatchGameSettings").value_or("{}"));
    if (settings.contains("playbackBuilderSettings"))
        FromJson(settings["playbackBuilderSettings"], playbackBuilderSettings);
    if (settings.contains("heroModeSettings")) FromJson(settings["heroModeSettings"], playbackBuilderSettings.heroMode);
    if (settings.contains("preGameBoostViewSettings"))
        FromJson(settings["preGameBoostViewSettings"], playbackBuilderSettings.preGameBoosts);
    if (settings.contains("boardIdleSettings")) FromJson(settings["boardIdleSettings"], boardIdleSettings);
    if (settings.contains("gridViewSettings")) FromJson(settings["gridViewSettings"], gridViewSettings);
    if (settings.contains("screenShakeConfigurations"))
        FromJson(settings["screenShakeConfigurations"]["configurations"], screenShakeConfigurations);
    static MadeOfFiles<EntityViewTable> shared;
    views = shared.Get(readFile, ReadViews);
}

// Members are built in the order of the class, not of this list. The builder is handed the view,
// the settings and the director, so it must stay declared after them.
BoardPlayback::BoardPlayback(const PlaybackContent& content, SceneObject& room, Match3UI& match3UI)
    : settings(content.playbackBuilderSettings),
      idleAnimations(content.boardIdleSettings),
      view(&GridView::Create(room, content.views, content.gridViewSettings)),
      builder(*view, settings, match3UI, director) {
    director.onPlaybackComplete.Add(this, &BoardPlayback::OnPlaybackComplete);
    if (auto shaker = room.GetInParents<ScreenShakeController>())
        shaker->configurations = content.screenShakeConfigurations;
}

BoardPlayback::~BoardPlayback() {
    // Actions go before the view that they work on. The view hangs in the room's scene and may be
    // gone already, hence the check.
    director.Clear();
    if (view) view->Object().Destroy();
}

void BoardPlayback::ShowBoard(const GridResolver& shown) {
    resolver = &shown;
    const GridResolutionStage& stage = resolver->CurrentResolutionStage();
    director.Clear();
    // Stages left over from the previous board would let OnPlaybackComplete correct the new views
    // to the old model.
    builder.ForgetStages();
    timeModel.emplace(resolver->Layout, stage.objectives);
    view->rules = resolver->content;
    view->SetGridLayout(resolver->Layout);
    view->PopulateGridEntityViews(stage.model);
    idleAnimations.OnNewGrid(*view);
}

void BoardPlayback::Show(const ResolutionWorker::Stages& stages) {
    // The player's action goes along only if at least one of these stages took an input; otherwise
    // the builder gets nullopt, whatever the resolver holds.
    bool wasTapped = std::ranges::any_of(stages, &GridResolutionStage::AttemptedPlayerInput);
    builder.Build(stages, wasTapped ? resolver->PlayerAction : std::nullopt, *timeModel);
}

// The board comes to rest where it is, not where the rules have ended.
void BoardPlayback::SkipHeroMode() {
    // The director needs the shown stages, so they are forgotten afterwards. With them gone,
    // OnPlaybackComplete returns early and does not move the board to the final model.
    director.RemoveActionsForSkippingHeroMode(builder.ShownStages());
    builder.ForgetStages();
}

void BoardPlayback::OnPlaybackComplete() {
    if (builder.ShownStages().empty()) return;
    view->CorrectViews(builder.ShownStages().back()->model);
    builder.ForgetStages();
}

bool BoardPlayback::IsMoreGridResolvingEnabled() const {
    return timeModel->IsMoreGridResolvingEnabled(director.CurrentPlaybackTime);
}

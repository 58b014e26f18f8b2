#include "MatchGameSceneController.h"

#include "engine/Engine.h"
#include "engine/Widgets.h"
#include "game/audio/AudioDispatcher.h"
#include "game/framework/Refs.h"
#include "game/playback/GridInputListener.h"

#include <fstream>

void MatchGameSceneController::Describe(Fields& fields) {
    fields("sampleLevel", sampleLevel);
    fields("boardArea", boardArea).Required();
    fields("moves", moves);
}

static std::optional<std::string> ReadData(const std::string& name) {
    return Engine::Current().resources.ReadText(name, ".json");
}

RawLevelData ReadLevelFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw DataError("there is no level file " + path);
    return ParseLevelData(std::string(std::istreambuf_iterator<char>(file), {}));
}

void MatchGameSceneController::Started() {
    auto sample = controller ? std::nullopt : ReadData(sampleLevel);
    if (sample) Play({.data = ParseLevelData(*sample)});
}

void MatchGameSceneController::Play(LevelSetup setup) {
    controller.reset();
    if (Ref<AudioDispatcher> audio = Project().AudioDispatcher)
        audio->PreloadClips(LoadStrategy::LoadOnLevelLoad, AudioDispatcher::LevelMechanics2AudioMechanics(
                                                               setup.data.gameplay.data.grids, setup.data.hasTutorial));
    Match3UI& match3UI = *this;
    playback = std::make_unique<BoardPlayback>(PlaybackContent(&ReadData), boardArea->Object(), match3UI);
    controller =
        std::make_unique<MatchGameController>(std::make_shared<MatchContent>(&ReadData), std::move(setup), *playback);
    controller->OnIntroHeraldFinished();
    boardArea->ListenTo(playback->View());
    boardArea->onTapped = [this](GridIndex cell) { return controller->OnTapped(cell); };
    controller->level.events.OnMovesDecremented.Add(this, &MatchGameSceneController::ShowMoves);
    ShowMoves();
}

void MatchGameSceneController::Update(float seconds) {
    if (!controller) return;
    controller->Update();
    controller->CheckLevelEnd();
    playback->Update(seconds);
}

void MatchGameSceneController::ShowMoves() {
    if (moves) moves->text = std::to_string(controller->level.lossCondition.MovesRemaining().value_or(0));
}

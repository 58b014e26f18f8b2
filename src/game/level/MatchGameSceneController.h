#pragma once
#include "game/playback/BoardPlayback.h"

class GridInputListener;
class Label;

RawLevelData ReadLevelFile(const std::string& path);  // throws DataError

// The scene in which a level is played.
class MatchGameSceneController : public Component, private Match3UI {
public:
    void Play(LevelSetup setup);  // throws DataError: the level is refused

    void Started() override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override;
    GridView& Board() { return playback->View(); }
    MatchGameController& Controller() { return *controller; }
    bool IsIdle() const { return !controller->IsResolving() && !playback->HasIncompleteActions(); }

private:
    void ShowMoves();
    std::string sampleLevel;  // when the scene is opened without one
    Ref<GridInputListener> boardArea;
    Ref<Label> moves;
    std::unique_ptr<BoardPlayback> playback;
    std::unique_ptr<MatchGameController> controller;  // ends first
};

#pragma once
#include "InitializationController.h"
#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "packages/services/ServiceManager.h"

// One running game.  It may end and another begin in the same process.
class Game {
public:
    // `locales` are the languages that the player prefers: "de-AT", "zh-Hant-TW".
    explicit Game(const Engine::Folders& folders, std::vector<std::string> locales = {});
    void Start();                               // opens the launcher; the rest happens frame by frame
    void StartLevel(const std::string& level);  // the same, and on to that level: its number, or a file

private:
    GameRefs refs;
    ServiceManager services;
    InitializationController initialization;

public:
    Engine engine;  // ends first, while all that its scenes use is still there
};

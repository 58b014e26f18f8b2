#pragma once
#include "game/startup/routine/InitializationController.h"
#include "packages/CoreDebugLayer/Console.h"
#include "packages/FileManagement/TemporaryFolder.h"

// One running game.  It can be ended at any moment, and another one begun in the same process.
class Game {
public:
    explicit Game(GameSetup setup = {});
    ~Game();

    // The types of all rooms, once in a process.  A game does this itself; tests of screens without a game call it.
    static void RegisterTypesOnce();

    // Opens the launcher, which runs the start-up frame by frame.  After StartServices it opens the first scene.
    void Start();
    // Runs the start-up without the launcher, and returns once only the first scene is missing.  Throws when it fails.
    void StartServices();
    // Begins with a level, by its number or file, in place of the first scene.  Throws when there is none such.
    void StartLevel(const std::string& level);
    void ChooseLevel(const std::string& level);  // the same, but nothing begins yet
    // Opens the level editor in place of the game, with that level file or a new level.  Throws when it cannot start.
    void StartEditor(const std::string& file = "");

    InitializationController& Initialization() { return *initialization; }

private:
    GameSetup WithAllFolders(GameSetup setup);
    void StepUntilEnded(Task<> routine);
    std::optional<TemporaryFolder> temporaryFolder;
    const GameSetup setup;
    GameRefs refs;
    ServiceManager services;

public:
    Engine engine;
    Console console;

private:
    Build build;
    std::optional<InitializationController> initialization;
};

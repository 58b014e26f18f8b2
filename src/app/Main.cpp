/*
 * Turns the command line into one run of the game and an exit code. main reads the build settings
 * and the options, then chooses Play, which keeps one window and makes a new Game in it after each
 * restart, or RunWithoutWindow, which steps the engine by itself and prints, saves or checks
 * something. Except for balancing, a Game is built from what SetupFor gives. Begin starts it for
 * playing, pictures and text. Failures travel as exceptions up to main, which prints them.
 */
#include "AllPacks.h"
#include "CheckContent.h"
#include "Options.h"
#include "ServerContent.h"
#include "base/KeepMemory.h"
#include "base/SteadyTime.h"
#include "engine/Screen.h"
#include "engine/Window.h"
#include "game/account/leaving/PlayerDeletion.h"
#include "game/account/web/WebAddressPopup.h"
#include "game/debug/ShowScreen.h"
#include "game/debug/popupviewer/DebugPopupViewerUI.h"
#include "game/level/LevelContent.h"
#include "game/level/MatchGameSceneController.h"
#include "game/match/LevelCheck.h"
#include "game/shop/purchases/IAPManager.h"
#include "game/startup/Game.h"
#include "game/tools/bot/AutobotController.h"
#include "game/tools/bot/AutomatedBalancing.h"
#include "packages/BuildManager/Build.h"
#include "packages/BuildManager/Settings.h"
#include "packages/DebugMenuSystem/DebugReportMail.h"
#include "packages/FileManagement/DataFolderLock.h"
#include "packages/FileManagement/LinkSocket.h"

#include <SDL.h>
#include <thread>

namespace {
GameSetup SetupFor(const Options& options) {
    Resources shipped(DATA_FOLDER);
    auto settings = ReadSettings<AppSettings>(shipped, "AppSettings");
    GameSetup setup = {.data = DATA_FOLDER, .art = ART_FOLDER, .logLevel = settings.logLevel};
    setup.sharedSave = options.save;
    // --level moves the player to that level, so it plays on a temporary folder unless it is given one.
    if (options.IsRealGame() && (options.level.empty() || !settings.dataFolder.empty())) {
        // When this is skipped, the player's folder and pass phrase both keep their defaults, so
        // that a trial run does not touch the saved player.
        setup.player = settings.DataFolder();
        setup.passPhrase = settings.passPhrase;
    }
    if (options.editor) setup.reportsBeside = settings.DataFolder();
    setup.serverContent = ServerContentFolder("");
    setup.testersEvent = options.event;
    setup.greetsNewPlayers = options.IsRealGame() && options.level.empty();
    // A shared save gets the first hour too, although its player is not greeted as a new one.
    setup.hasFirstHour = setup.greetsNewPlayers || !options.save.empty();
    auto network = ReadSettings<NetworkSettings>(shipped, "NetworkSettings");
    // A run of --check stays offline even when the settings name hosts. Other runs that are not
    // the real game, such as --show, get the network only if there are hosts.
    if (options.IsRealGame() || (!options.check && !network.hosts.empty())) setup.network = network;  // else offline
    // A language from the options wins over the device. Without a window and without --language
    // the locales are left alone, so pictures and text do not depend on the device's language.
    if (!options.language.empty())
        setup.locales = {options.language};
    else if (options.HasWindow())
        setup.locales = Device::Locales();
    return setup;
}

// Refuses a level that is still being made with everything that is wrong with it.
RawLevelData ReadCheckedLevel(const std::string& file) {
    // The leading :: picks the function with three arguments, which this one hides in ordinary
    // lookup. Begin calls this after StartServices, because it reads the current level services.
    return ::ReadCheckedLevel(file, ReadLevelText(file), LevelServices::Current().Content().match);
}

// Begins what the options ask for, and gives the object that --text describes.
Ref<SceneObject> Begin(Game& game, const Options& options) {
    Engine& engine = game.engine;
    engine.device.ActivateLink(options.link);
    engine.SetScreen({float(options.width), float(options.height)});
    if (options.editor) {
        game.StartEditor(*options.editor);
        return &engine.Root();
    }
    // The launcher is what a normal start shows, so asking for it by name takes the same path.
    // When both --level and --show are given, the level wins, since the branch for --show needs an
    // empty level.
    if (options.level.empty() && (options.show.empty() || options.show == "LauncherScene")) {
        game.Start();
        return &engine.Root();
    }
    game.StartServices();
    if (options.level.empty()) {
        MountAllPacks(engine);
        while (!Project().IAPManager->GetGameIapService().IsInitialized()) engine.Step();  // which has the prices
        return ShowScreen(engine, options.show);
    }
    // A level file is checked with or without a window. With one, the data that was read is
    // dropped, and StartLevel below gets the file's name like any other level.
    if (options.level.ends_with(".json")) {
        RawLevelData level = ReadCheckedLevel(options.level);
        if (!options.HasWindow()) {  // straight to the board
            game.ChooseLevel(options.level);
            Ref<SceneObject> scene = ShowScreen(engine, "MatchGameScene");
            scene->Get<MatchGameSceneController>()->Play({.data = std::move(level)});
            return scene;
        }
    }
    game.StartLevel(options.level);
    return &engine.Root();
}

void RunFrames(Engine& engine, Window& window, LinkSocket& links) {
    // While the window is minimised, nothing is drawn, but downloads and reminders go on.
    constexpr int minimisedFrameRate = 10;
    // Holds the time at which the previous frame was measured. Both the sleep and the length of
    // the next step count from it.
    auto last = std::chrono::steady_clock::now();
    Painter painter;  // keeps its room from frame to frame
    while (!engine.input.quits) {
        const int frameRate = engine.input.isPaused ? minimisedFrameRate : engine.frameRate;
        // Waits a little less than a whole frame: 16.5 ms at 60 frames a second, and 99 ms at the
        // 10 of a minimised window. Counting from the last frame takes the time spent on stepping
        // and drawing out of the wait. A rate of 0 means no wait, and also keeps the division from
        // being reached.
        if (frameRate > 0) std::this_thread::sleep_until(last + 0.99s / frameRate);
        window.Read(engine.input);
        for (const std::string& link : links.Receive()) {
            window.BringToFront();
            engine.device.ActivateLink(link);
        }
        // The window may have been resized since the last frame, so the size just read replaces
        // the one that Begin set from the options.
        engine.SetScreen(engine.input.screen);
        auto now = std::chrono::steady_clock::now();
        // The exchange gives the previous time and stores the new one in the same expression, so
        // no time is lost or counted twice between frames.
        engine.Step(ShortenFrame(std::chrono::duration<float>(now - std::exchange(last, now)).count()));
        if (engine.input.isPaused) continue;
        engine.Draw(painter);
        window.Show(painter);
    }
}

// SDL falls back to drivers that show nothing, unless it is told which one to take.
bool HasDisplay() {
    // Play asks this only after a window has opened. Before SDL's video has started the driver's
    // name is null, and no string can be made from that.
    std::string driver = SDL_GetCurrentVideoDriver();
    // A driver named in the environment is taken as wanted, so SDL_VIDEODRIVER=dummy passes
    // although it shows nothing.
    return SDL_getenv("SDL_VIDEODRIVER") || (driver != "offscreen" && driver != "dummy");
}

// Gives the exit code, or nothing when the game asks for another one in its place.
std::optional<int> PlayOneGame(const GameSetup& setup, Window& window, LinkSocket& links, const Options& options) {
    // The Game lives only as long as this call, while the setup and the window belong to Play and
    // outlast it. That is why the listeners below may hold them by reference.
    Game game(setup);
    Engine& engine = game.engine;
    engine.hasWindow = true;
    window.SetIcon(*engine.pictures.Find("window-icon"));
    engine.device.Attach(window);
    engine.addressOpened.Add(&window, [&window, &setup](const std::string& address) {
        window.OpenAddress(setup.network.ForBrowser(address));
    });
    window.addressNotOpened.Add(&engine,
                                [](const std::string& address) { WebAddressPopup::Open(SaveUnsentReport(address)); });
    engine.keyboardWanted.Add(&window, &Window::ShowKeyboard);
    engine.caretMoved.Add(&window, &Window::PlaceTextInput);
    Begin(game, options);
    RunFrames(engine, window, links);
    // An empty result makes Play go round its loop again with a new Game in the same window.
    return engine.restarts ? std::nullopt : std::optional(engine.exitCode);
}

int Play(Options options) {
    const GameSetup setup = SetupFor(options);
    // This comes before the lock: if a running game takes the link, this process is done, whereas
    // the lock would throw because that game holds the folder.
    if (!options.link.empty() && LinkSocket::HandOver(setup.player, options.link)) return 0;
    DataFolderLock lock(setup.player);  // throws when another game is using the folder
    LinkSocket links(setup.player);
    // The window opens at half the size of the screen, so 1080 by 1920 gives 540 by 960.
    auto window =
        Window::Open(options.editor ? "Brevlin level editor" : "Brevlin", options.width / 2, options.height / 2);
    if (!window || !HasDisplay())
        throw std::runtime_error("There is no display with OpenGL 3.3 to play on.  --png and --text work without one.");
    while (true) {
        std::optional<int> exitCode = PlayOneGame(setup, *window, links, options);
        // By now PlayOneGame has returned and its Game is destroyed, so it can't write files again
        // after they are removed.
        PlayerDeletion::Finish(setup.player);  // a player who has left for good leaves no files until the next start
        if (exitCode) return *exitCode;
        // A restarted game begins normally and does not repeat the level or the link of the
        // command line. The other options still hold.
        options.level = options.link = "";
    }
}

int CapturePopups(Game& game, const Options& options) {
    game.StartServices();
    auto viewer = ShowScreen(game.engine, "DebugPopupViewerUI")->Get<DebugPopupViewerUI>();
    if (!options.language.empty()) viewer->KeepOnlyCurrentLanguage();
    // The folder's name is copied now, because after a successful capture the viewer no longer
    // exists to be asked.
    std::string folder = viewer->CaptureFolder();
    viewer->StartAutomatedScreenShotCapture();
    while (viewer && viewer->IsCapturing()) game.engine.Step();
    // A viewer that is still there has stopped without finishing; one that has gone has finished
    // its work.
    if (viewer) return 1;  // the log has said why
    fmt::print("The pictures are in {}\n", folder);
    return 0;
}

// With a player of its own, and offline.
int Balance(const Options& options) {
    auto arguments = BalancingArguments::Parse(options.balanceArguments);
    Game game({.data = DATA_FOLDER, .art = ART_FOLDER});
    AutomatedBalancing balancing(std::move(arguments), game.console);
    game.StartServices();
    game.Start();
    AutobotController& autobot = *Project().autobotController;
    int exitCode = balancing.Run(autobot);
    fmt::print("{}\n\n{}", autobot.Service().Reporter().Report(), autobot.Service().Reporter().Table());
    return exitCode;
}

int RunWithoutWindow(const Options& options) {
    // Balancing comes before the Game below is made, since it makes its own with a different
    // setup.
    if (options.balances) return Balance(options);
    Game game(SetupFor(options));
    Engine& engine = game.engine;
    if (options.check) return CheckContent(game) ? 0 : 1;
    if (options.capturesPopups) return CapturePopups(game, options);
    Ref<SceneObject> shown = Begin(game, options);
    // Steps follow each other without waiting for the clock, so --after counts game time: 1 second
    // is about 60 steps, and 0 takes none.
    for (float time = 0; time < options.after; time += 1 / 60.0f) engine.Step();
    engine.Quit();  // announced when the game ends
    // Text and picture can be asked for together. The text comes first, and without --png nothing
    // is drawn.
    if (options.asText) fmt::print("{}", Describe(*shown));
    if (options.png.empty()) return 0;
    auto picture = engine.Screenshot();
    if (!picture || !SavePicture(*picture, options.png))
        throw std::runtime_error(fmt::format("{} can't be written: {}", options.png, SDL_GetError()));
    return 0;
}
}

int main(int count, char** words) {
    KeepFreedMemory();
    try {
        // The build is read before the options, because it decides which of them exist.
        const auto build = ReadSettings<BuildData>(Resources(DATA_FOLDER), "BuildData");
        const bool isForPlayers = build.GMEnvironment == GameManagerEnvironment::Production;
        Options options({words, std::size_t(count)}, isForPlayers);
        if (options.help) return fmt::print("{}", Options::Help(isForPlayers)), 0;
        return options.HasWindow() ? Play(options) : RunWithoutWindow(options);
    } catch (const std::exception& error) {
        // Wrong options, a folder in use and a missing display all end here, as one line on the
        // error stream and exit code 1.
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}

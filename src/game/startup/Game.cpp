/*
 * Builds one running game and drives it to its first scene, a chosen level or the editor. The
 * constructor settles the folders, creates the engine and console, reads the build data, registers
 * the types and prepares the InitializationController. After that, Start lets the start-up run
 * along with the frames, while StartServices and StartEditor step the engine themselves until
 * their routine has ended. ChooseLevel and StartLevel build on StartServices, since they need the
 * level library and the player.
 */
#include "Game.h"

#include "StartupOrder.h"
#include "StavelConfigurationProvider.h"
#include "base/BackgroundWork.h"
#include "engine/Widgets.h"
#include "game/account/RegisterAccount.h"
#include "game/account/leaving/PlayerDeletion.h"
#include "game/analytics/RegisterAnalytics.h"
#include "game/audio/RegisterAudio.h"
#include "game/content/RegisterContent.h"
#include "game/debug/RegisterDebug.h"
#include "game/economy/hampers/RegisterHampers.h"
#include "game/economy/lives/RegisterLives.h"
#include "game/events/EventsRegistrar.h"
#include "game/framework/RegisterFramework.h"
#include "game/framework/scenes/SceneSettings.h"
#include "game/home/RegisterHome.h"
#include "game/kitchen/mode/RegisterMode.h"
#include "game/kitchen/recipes/RegisterRecipes.h"
#include "game/kitchen/room/RegisterRoom.h"
#include "game/kitchen/sets/RegisterSets.h"
#include "game/kitchen/tasks/RegisterTasks.h"
#include "game/level/LevelServices.h"
#include "game/level/RegisterLevel.h"
#include "game/mascot/RegisterMascot.h"
#include "game/menu/RegisterMenu.h"
#include "game/platform/RegisterPlatform.h"
#include "game/playback/RegisterPlayback.h"
#include "game/progression/RegisterProgression.h"
#include "game/retention/RegisterRetention.h"
#include "game/save/RegisterSave.h"
#include "game/save/models/economy/MetaProgressModel.h"
#include "game/settings/SettingsModels.h"
#include "game/shop/RegisterShop.h"
#include "game/social/RegisterSocial.h"
#include "game/startup/launcher/LandingLoadingAnimation.h"
#include "game/startup/launcher/LauncherSceneController.h"
#include "game/startup/steps/foundation/LocalisationSteps.h"
#include "game/tools/bot/RegisterAutobot.h"
#include "game/tools/editor/RegisterLevelEditor.h"
#include "game/tutorial/RegisterTutorial.h"
#include "packages/BuildManager/Settings.h"
#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/DebugMenuSystem/RegisterDebugMenuSystem.h"
#include "packages/FileManagement/ZipArchive.h"
#include "packages/MemoryGrapher/RegisterMemoryGrapher.h"
#include "packages/UISpamBot/RegisterUISpamBot.h"

// Each room adds its own types to the shared registry, and the engine's come first. A new room
// needs its line here; the last three are added directly under their full names.
static void RegisterTypes(Types& types) {
    RegisterEngineTypes(types);
    RegisterDebugMenuSystem(types);
    RegisterMemoryGrapher(types);
    RegisterUISpamBot(types);
    RegisterFramework(types);
    RegisterAudio(types);
    RegisterSettings();
    RegisterSave(types);
    RegisterContent(types);
    RegisterPlayback(types);
    RegisterMenu(types);
    RegisterLives(types);
    RegisterHampers(types);
    RegisterLevel(types);
    RegisterMascot(types);
    RegisterTutorial(types);
    RegisterShop(types);
    RegisterRecipes(types);
    RegisterAccount(types);
    RegisterPlatform(types);
    RegisterKitchenMode(types);
    RegisterKitchenRoom(types);
    RegisterKitchenSets(types);
    RegisterKitchenTasks(types);
    RegisterSocial(types);
    RegisterEvents(types);
    RegisterProgression(types);
    RegisterRetention(types);
    RegisterHome(types);
    RegisterAnalytics();
    RegisterDebug(types);
    RegisterAutobot(types);
    RegisterLevelEditor(types);
    types.Add<LauncherSceneController>("Vantrel.Startup.LauncherSceneController");
    types.Add<LandingLoadingAnimation>("Vantrel.Startup.LandingLoadingAnimation");
    types.Add<LogoArt>("Vantrel.Startup.LogoArt");
}

// A local static is initialised once, even if several threads arrive together, so later games in
// the same process skip the registration. The comma expression is there to give the initialiser a
// value.
void Game::RegisterTypesOnce() {
    [[maybe_unused]] static const bool isRegistered = (RegisterTypes(Types::All()), true);
}

static BuildData ReadBuildData(const Resources& resources, std::optional<GameManagerEnvironment> environment) {
    auto data = ReadSettings<BuildData>(resources, "BuildData");
    // The environment from the setup wins over the file's; without one, the file's stays.
    data.GMEnvironment = environment.value_or(data.GMEnvironment);
    return data;
}

// Members are initialised in the order in which the class declares them, not the order written
// here. temporaryFolder must stay declared before setup, because WithAllFolders fills it while
// setup is being made, and engine before console and build, which use it.
Game::Game(GameSetup given)
    : setup(WithAllFolders(std::move(given))),
      engine({setup.data, setup.art, setup.player}),
      console(engine.loop, setup.logLevel),
      build(ReadBuildData(engine.resources, setup.environment)) {
    RegisterTypesOnce();
    engine.locales = setup.locales;
    refs.project.InitializationController = &initialization.emplace(setup, &console);
    DebugManager::Initialise(StavelConfigurationProvider(console).GetConfigurationForCurrentEnvironment());
    LoadTextsForLauncher(initialization->startup);
}

// The scenes end while their services are still there, and the services while the engine is.
Game::~Game() { engine.Shutdown(); }

// What a player owns lies in a folder of their id, which a save without its login does not know.
static void OwnWhatItsPlayerOwns(const std::filesystem::path& player) {
    // Plain files among the entries are passed over, as nothing can exist below them. A copy found
    // in a player's folder replaces an inventory.data that already lies at the top.
    for (const auto& folder : std::filesystem::directory_iterator(player))
        if (const auto own = folder.path() / "inventory.data"; std::filesystem::exists(own))
            std::filesystem::copy_file(own, player / "inventory.data",
                                       std::filesystem::copy_options::overwrite_existing);
}

static void UnpackSharedSave(const GameSetup& setup) {
    try {
        UnpackZipArchive(setup.sharedSave, setup.player);
        OwnWhatItsPlayerOwns(setup.player);
    } catch (const std::exception& error) {
        // Whatever goes wrong in unpacking or copying is reported as one DataError that names the
        // archive.
        throw DataError(fmt::format("{} is no shared save: {}", setup.sharedSave.string(), error.what()));
    }
}

GameSetup Game::WithAllFolders(GameSetup given) {
    if (given.packs.empty()) given.packs = SHIPPED_PACKS;
    // Inside the temporary folder, since the key file and the crash reports lie beside the player's folder.
    if (given.player.empty()) given.player = temporaryFolder.emplace().path + "/player";
    // The order matters: the player's folder must be settled before a save is unpacked into it,
    // and PlayerDeletion::Finish then works on the folder as the game will find it.
    if (!given.sharedSave.empty()) UnpackSharedSave(given);
    PlayerDeletion::Finish(given.player);
    return given;
}

// The launcher begins the start-up.  Where its file is damaged, the game starts without it.
static Task<> OpenLauncher() {
    co_await Engine::Current().scenes.Load("Assets/Scenes/LauncherScene.kavon");
    auto launcher = LauncherSceneController::Instance();
    // A launcher that is whole runs the start-up itself, so there is nothing more to do. Otherwise
    // its remains are destroyed and the routine is begun from here.
    if (launcher && launcher->HasAllParts()) co_return;
    if (launcher) launcher->Object().Destroy();
    (void)Project().InitializationController->ExecuteStartupFlowRoutine();
}

void Game::Start() {
    // Once StartServices has run, only the stretch up to the first scene is left, and the launcher
    // is skipped.
    if (initialization->HasBegun())
        (void)initialization->Run(&StartupOrder::Get().firstScene);
    else
        (void)OpenLauncher();
}

void Game::StartServices() {
    // A second call returns at once, so ChooseLevel may call this whether or not the services are
    // up.
    if (!initialization->HasBegun()) StepUntilEnded(initialization->Run(&StartupOrder::Get().services));
}

void Game::StartEditor(const std::string& file) {
    if (!file.empty()) initialization->startup.looseLevelFile = file;
    StepUntilEnded(initialization->ExecuteEditorFlowRoutine());
}

void Game::StepUntilEnded(Task<> routine) {
    while (!routine.IsEnded()) engine.Step(BackgroundWork::SecondsOfFrame(1 / 60.0f));
    // The mark is set before the error is thrown on, since nothing after the throw would run.
    routine.state->seen = true;
    if (routine.state->error) std::rethrow_exception(routine.state->error);
}

void Game::ChooseLevel(const std::string& level) {
    StartServices();
    LevelServices& services = LevelServices::Current();
    if (level.ends_with(".json")) initialization->startup.looseLevelFile = level;
    // At most eight digits count as a number, so the largest, 99999999, still fits an int. "12"
    // becomes 12; "0", "level12" and longer strings of digits leave number at 0 and are looked up
    // as file names below.
    bool isNumber = level.size() < 9 && level.find_first_not_of("0123456789") == level.npos;
    int number = isNumber ? std::atoi(level.c_str()) : 0;
    if (number > services.levels.GetLevelCount())
        throw DataError(fmt::format("there is no level {}: the last is {}", level, services.levels.GetLevelCount()));
    bool isThere = number > 0 ? services.levels.SetLevelIndex(number) : services.levels.SetDebugLevelFileName(level);
    if (!isThere) throw DataError("there is no level " + level + ", or its file is broken");
    // A level chosen by file name leaves the player's progress alone.
    if (number > 0) {
        services.player->SetLevelToPlay(number);
        // Or home would count to the first gift.
        services.player->Model<MetaProgressModel>()->LevelRewardProgression = number;
    }
}

void Game::StartLevel(const std::string& level) {
    ChooseLevel(level);
    // ChooseLevel has already begun the start-up, so Start goes straight on to the first scene;
    // the scene to open has to be replaced before that.
    initialization->startup.starterScene = Project().SceneSettings->matchGameScene;
    Start();
}

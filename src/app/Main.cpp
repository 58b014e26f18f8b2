// brevlin [--show NAME] [--level N|FILE] [--png FILE] [--text] [--after SECONDS] [--width PIXELS] [--height PIXELS]
//         [--language CODE] [--check]
//   plays the game
//   --show   one screen or popup with sample data instead
//   --level  begins with that level, by its number or file
//   --png, --text, --after   no window: what is there after that time, as a picture or a tree of rectangles
//   --language   "de", "pt_BR" ...; else that of the device
//   --check  loads every screen, tries every level and tells what is wrong with them
#include "SampleServices.h"
#include "engine/Screen.h"
#include "engine/Widgets.h"
#include "engine/Window.h"
#include "game/framework/EscapeSystem.h"
#include "game/framework/PopupManager.h"
#include "game/level/MatchGameSceneController.h"
#include "game/match/LevelCheck.h"
#include "game/playback/BoardPlayback.h"
#include "game/playback/EntityStates.h"
#include "game/startup/Game.h"
#include "packages/BuildManager/Settings.h"
#include "packages/CoreDebugLayer/ConfigurationBuilder.h"
#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/DebugMenuSystem/DebugMenu.h"
#include "packages/Localisation/TextLocalisationManager.h"

#include <SDL.h>
#include <thread>

namespace {
struct Options {
    std::string show, level, png, language;
    float after = 1;
    int width = 1080, height = 1920;
    bool asText = false, check = false;

    explicit Options(std::span<char*> words) {
        for (std::size_t i = 1; i < words.size(); ++i) {
            std::string word = words[i];
            auto next = [&] {
                return i + 1 < words.size() ? words[++i] : throw std::invalid_argument(word + " what?");
            };
            if (word == "--show")
                show = next();
            else if (word == "--level")
                level = next();
            else if (word == "--png")
                png = next();
            else if (word == "--language")
                language = next();
            else if (word == "--after")
                after = std::stof(next());
            else if (word == "--width")
                width = std::stoi(next());
            else if (word == "--height")
                height = std::stoi(next());
            else if (word == "--text")
                asText = true;
            else if (word == "--check")
                check = true;
            else
                throw std::invalid_argument("unknown option " + word);
        }
    }
};

std::vector<std::string> Screens(Engine& engine) {
    auto paths = engine.resources.List("Prefabs", ".xml");
    for (std::string& scene : engine.resources.List("Assets/Scenes", ".xml")) paths.push_back(std::move(scene));
    return paths;
}

// What is wrong with a text that stands in a screen, or nothing.
std::string Complaint(Label& label) {
    const std::string& text = label.text;
    auto areLetters = [](char a, char b) { return std::isalpha((unsigned char)a) && std::isalpha((unsigned char)b); };
    if (TextLocalisationManager::LooksLikeKey(text))
        return label.Words() == text ? "the English table has no words for " + text : "";
    if (std::ranges::adjacent_find(text, areLetters) == text.end()) return "";  // a number, a sample of a time
    return "\"" + text + "\" belongs into data/Database, and its key here";
}

// Draws every entity in each of its states, and asks which pictures there were not.
void CheckEntityViews(Engine& engine, std::vector<std::string>& complaints) {
    auto readFile = [&](const std::string& name) { return engine.resources.ReadText(name, ".json"); };
    PlaybackContent content(readFile);
    BoardContent board(readFile);
    for (const std::string& entity : EntitiesWithoutView(board.library, *content.views))
        complaints.push_back(entity + " has no view in data/GridEntityViews.json or its neighbours");
    auto before = engine.pictures.Missing();
    SceneObject& room = SceneObject::Create("room");
    GridView& view = GridView::Create(room, content.views, {});
    for (const EntityState& state : AllEntityStates(board.library, *content.views)) {
        GridEntityModel model(GridLayout(9, 9));
        model.SetProperties(model.AddEntity({{0}, state.entity.TemplateID, state.entity.GridIndices}),
                            state.entity.Properties);
        view.PopulateGridEntityViews(model);
        Painter painter;
        engine.Draw(painter);
    }
    room.Destroy();
    for (const std::string& picture : engine.pictures.Missing())
        if (std::ranges::find(before, picture) == before.end())
            complaints.push_back("views of entities: there is no picture \"" + picture + "\"");
}

int Check(Engine& engine) {
    std::vector<std::string> complaints;
    for (const std::string& path : Screens(engine)) {
        Ref<SceneObject> object;
        LoadScreen({path, nullptr, false, &complaints}, &object, fieldType<Ref<SceneObject>>);
        if (!object) continue;
        for (auto& image : object->GetAll<Image>(true))
            if (!image->picture.empty() && !engine.pictures.TryFind(image->picture))
                complaints.push_back(
                    fmt::format("{}.xml: {}: there is no picture \"{}\"", path, image->Object().name, image->picture));
        bool isForTesters = path.contains("/Debug/");  // in English, whatever the player speaks
        for (auto& label : isForTesters ? std::vector<Ref<Label>>() : object->GetAll<Label>(true))
            if (std::string complaint = Complaint(*label); !complaint.empty())
                complaints.push_back(fmt::format("{}.xml: {}: {}", path, label->Object().name, complaint));
        object->Destroy();
        engine.Step();
    }
    auto readData = [&](const std::string& name) { return engine.resources.ReadText(name, ".json"); };
    auto levels = engine.resources.List("Match/Data/Levels", ".json");
    for (std::string& complaint : CheckMatchData(readData, levels)) complaints.push_back(std::move(complaint));
    CheckEntityViews(engine, complaints);
    for (const std::string& complaint : complaints) fmt::print("{}\n", complaint);
    fmt::print("{} complaints about screens, boards and levels\n", complaints.size());
    return complaints.empty() ? 0 : 1;
}

Ref<SceneObject> ShowDebugMenu(Engine& engine, const std::string& pageName) {
    SceneObject::Create("services").Add<SampleServices>();
    auto menu = LoadScreen<DebugMenu>(DebugMenu::prefab);
    menu->Init(ReadSettings<DebugMenuSettings>(engine.resources, "DebugMenuSettings"));
    auto shown = menu->Object().Find(pageName);
    if (!shown) throw std::invalid_argument("data/DebugMenuSettings.json does not list " + pageName);
    if (auto page = shown->Get<DebugMenuPage>()) menu->OpenPage(page->GetID());
    return &menu->Object();
}

Ref<SceneObject> Show(Engine& engine, const std::string& name) {
    auto paths = Screens(engine);
    auto found = std::ranges::find_if(paths, [&](auto& path) { return path.ends_with("/" + name); });
    if (found == paths.end()) throw std::invalid_argument("there is no screen " + name);
    EscapeSystem::Instance().playingTutorial = [] { return std::string(); };
    if (found->contains("/Debug/Pages/") || *found == DebugMenu::prefab) return ShowDebugMenu(engine, name);
    bool isPopup = found->contains("/Popups/") || found->ends_with("Popup");
    if (isPopup || found->contains("/Effects/")) LoadObject("Prefabs/Scenes/Home");
    if (!isPopup) return LoadObject(*found);
    LoadObject("Prefabs/Scenes/Popups");
    Ref<SceneObject> object = LoadObject(*found);
    if (auto popup = object->Get<AbstractPopupController>()) {
        CurrentScene().PopupManager->LaunchPopup(popup);
        popup->InitWithSpoofData();
    }
    return object;
}

Painter Paint(Engine& engine) {
    Painter painter;
    engine.Draw(painter);
    return painter;
}

int Play(Engine& engine, int width, int height) {
    auto window = Window::Open("Brevlin", width, height);
    if (!window) return 1;
    engine.hasWindow = true;
    engine.addressOpened.Add(window.get(), &Window::OpenAddress);
    engine.keyboardWanted.Add(window.get(), &Window::ShowKeyboard);
    auto last = std::chrono::steady_clock::now();
    while (!engine.input.quits) {
        if (engine.frameRate > 0) std::this_thread::sleep_until(last + 0.99s / engine.frameRate);
        window->Read(engine.input);
        engine.SetScreen(engine.input.screen);
        auto now = std::chrono::steady_clock::now();
        engine.Step(std::min(1 / 15.0f, std::chrono::duration<float>(now - std::exchange(last, now)).count()));
        window->Show(Paint(engine));
    }
    engine.keyboardWanted.Remove(window.get(), &Window::ShowKeyboard);  // entries outlive the window
    return engine.exitCode;
}

std::vector<std::string> DeviceLocales() {
    std::vector<std::string> locales;
    std::unique_ptr<SDL_Locale, void (*)(void*)> preferred(SDL_GetPreferredLocales(), SDL_free);
    for (SDL_Locale* locale = preferred.get(); locale && locale->language; ++locale)
        locales.push_back(locale->language + (locale->country ? std::string("-") + locale->country : ""));
    return locales;
}

int Run(const Options& options) {
    bool isPlaying = options.png.empty() && !options.asText && !options.check;
    auto settings = ReadSettings<AppSettings>(Resources("data"), "AppSettings");
    DebugManager::Initialise(ConfigurationBuilder()
                                 .AddAppender("console", {})
                                 .AttachAppenderToRoot("console")
                                 .SetRootLogLevel(std::max(settings.logLevel, LogLevel::Warn))
                                 .BuildXml());
    Game game({.data = "data", .art = ART_FOLDER, .player = isPlaying ? settings.DataFolder() : ""},
              options.language.empty() && isPlaying ? DeviceLocales() : std::vector{options.language});
    Engine& engine = game.engine;
    if (options.check) return Check(engine);
    engine.SetScreen({float(options.width), float(options.height)});
    Ref<SceneObject> shown = &engine.Root();
    if (!options.level.empty() && (isPlaying || !options.level.ends_with(".json"))) {
        game.StartLevel(options.level);
    } else if (!options.level.empty()) {  // a picture of it needs no way there
        shown = Show(engine, "MatchGameScene");
        shown->Get<MatchGameSceneController>()->Play({.data = ReadLevelFile(options.level)});
    } else if (options.show.empty())
        game.Start();
    else
        shown = Show(engine, options.show);
    if (isPlaying && shown != &engine.Root()) engine.sounds.Open();  // else the start-up does it
    if (isPlaying) return Play(engine, options.width / 2, options.height / 2);
    for (float time = 0; time < options.after; time += 1 / 60.0f) engine.Step();
    if (options.asText) fmt::print("{}", Describe(*shown));
    if (options.png.empty()) return 0;
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
    auto window = Window::Open("Brevlin", options.width, options.height);
    auto picture = window ? window->Photograph(Paint(engine)) : nullptr;
    return picture && SavePicture(*picture, options.png) ? 0 : 1;
}
}

int main(int count, char** words) {
    try {
        return Run(Options({words, std::size_t(count)}));
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}

// brevlin [--show NAME] [--level N|FILE] [--png FILE] [--text] [--after SECONDS] [--width PIXELS] [--height PIXELS]
//         [--language CODE] [--link URL] [--check]
//   plays the game
//   --show   one screen or popup with sample data instead
//   --level  begins with that level, by its number or file
//   --png, --text, --after   no window: what is there after that time, as a picture or a tree of rectangles
//   --language   "de", "pt_BR" ...; else that of the device
//   --link   starts as if that link had been opened
//   --check  loads every screen, tries every level and tells what is wrong with them
#include "CheckContent.h"
#include "ShowScreen.h"
#include "engine/Screen.h"
#include "engine/Window.h"
#include "game/level/MatchGameSceneController.h"
#include "game/startup/Game.h"
#include "packages/BuildManager/Settings.h"
#include "packages/CoreDebugLayer/ConfigurationBuilder.h"
#include "packages/CoreDebugLayer/DebugManager.h"

#include <SDL.h>
#include <thread>

namespace {
struct Options {
    std::string show, level, png, language, link;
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
            else if (word == "--link")
                link = next();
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

Painter Paint(Engine& engine) {
    Painter painter;
    engine.Draw(painter);
    return painter;
}

int Play(Engine& engine, int width, int height) {
    auto window = Window::Open("Brevlin", width, height);
    if (!window) return 1;
    window->SetIcon(*engine.pictures.Find("window-icon"));
    engine.hasWindow = true;
    engine.device.Attach(*window);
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
    engine.device.startLink = options.link;
    if (options.check) return CheckContent(engine) ? 0 : 1;
    engine.SetScreen({float(options.width), float(options.height)});
    Ref<SceneObject> shown = &engine.Root();
    if (!options.level.empty() && (isPlaying || !options.level.ends_with(".json"))) {
        game.StartLevel(options.level);
    } else if (!options.level.empty()) {  // a picture of it needs no way there
        shown = ShowScreen(engine, "MatchGameScene");
        shown->Get<MatchGameSceneController>()->Play({.data = ReadLevelFile(options.level)});
    } else if (options.show.empty())
        game.Start();
    else
        shown = ShowScreen(engine, options.show);
    if (isPlaying && shown != &engine.Root()) engine.sounds.Open();  // else the start-up does it
    if (isPlaying) return Play(engine, options.width / 2, options.height / 2);
    for (float time = 0; time < options.after; time += 1 / 60.0f) engine.Step();
    engine.Quit();  // announced when the game ends
    if (options.asText) fmt::print("{}", Describe(*shown));
    if (options.png.empty()) return 0;
    auto picture = engine.Screenshot();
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

// brevlin [--show NAME [--png FILE] [--text] [--after SECONDS]] [--check]
//   --show   one screen or popup with sample data: in the window, as a picture, or as a tree of rectangles
//   --check  loads every screen and tells what is wrong with it
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "engine/Widgets.h"
#include "engine/Window.h"
#include "game/framework/PopupManager.h"
#include "game/framework/Refs.h"
#include "game/framework/RegisterFramework.h"
#include "game/level/RegisterLevel.h"

#include <SDL.h>
#include <SDL_image.h>

namespace {
struct Options {
    std::string show = "LevelSelectPopup", png;
    float after = 1;
    bool asText = false, check = false;

    explicit Options(std::span<char*> words) {
        for (std::size_t i = 1; i < words.size(); ++i) {
            std::string word = words[i];
            auto next = [&] {
                return i + 1 < words.size() ? words[++i] : throw std::invalid_argument(word + " what?");
            };
            if (word == "--show")
                show = next();
            else if (word == "--png")
                png = next();
            else if (word == "--after")
                after = std::stof(next());
            else if (word == "--text")
                asText = true;
            else if (word == "--check")
                check = true;
            else
                throw std::invalid_argument("unknown option " + word);
        }
    }
};

int Check(Engine& engine) {
    std::vector<std::string> complaints;
    for (const std::string& path : engine.resources.List("Prefabs", ".xml")) {
        Ref<SceneObject> object;
        LoadScreen({path, nullptr, false, &complaints}, &object, fieldType<Ref<SceneObject>>);
        if (!object) continue;
        for (auto& image : object->GetAll<Image>(true))
            if (!image->picture.empty() && !engine.pictures.TryFind(image->picture))
                complaints.push_back(
                    fmt::format("{}.xml: {}: there is no picture \"{}\"", path, image->Object().name, image->picture));
        object->Destroy();
        engine.Step();
    }
    for (const std::string& complaint : complaints) fmt::print("{}\n", complaint);
    fmt::print("{} complaints about screens\n", complaints.size());
    return complaints.empty() ? 0 : 1;
}

Ref<SceneObject> Show(Engine& engine, const std::string& name) {
    auto paths = engine.resources.List("Prefabs", ".xml");
    auto found = std::ranges::find_if(paths, [&](auto& path) { return path.ends_with("/" + name); });
    if (found == paths.end()) throw std::invalid_argument("there is no screen " + name);
    if (!found->contains("/Popups/")) return LoadObject(*found);
    LoadObject("Prefabs/Scenes/Home");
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

bool Save(Texture& picture, const std::string& file) {
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(picture.pixels.data(), picture.width, picture.height, 32,
                                                              picture.width * 4, SDL_PIXELFORMAT_ARGB8888);
    bool isSaved = surface && IMG_SavePNG(surface, file.c_str()) == 0;
    SDL_FreeSurface(surface);
    return isSaved;
}

void Play(Engine& engine, Window& window) {
    auto last = std::chrono::steady_clock::now();
    while (!engine.input.quits) {
        window.Read(engine.input);
        engine.SetScreen(engine.input.screen);
        auto now = std::chrono::steady_clock::now();
        engine.Step(std::min(1 / 15.0f, std::chrono::duration<float>(now - std::exchange(last, now)).count()));
        window.Show(Paint(engine));
    }
}

int Run(const Options& options) {
    RegisterEngineTypes(Types::All());
    RegisterFramework(Types::All());
    RegisterLevel(Types::All());
    GameRefs refs;
    Engine engine({.data = "data", .art = ART_FOLDER});
    if (options.check) return Check(engine);
    Ref<SceneObject> shown = Show(engine, options.show);
    if (options.png.empty() && !options.asText) {
        auto window = Window::Open("Brevlin", 540, 960);
        if (window) Play(engine, *window);
        return window ? 0 : 1;
    }
    for (float time = 0; time < options.after; time += 1 / 60.0f) engine.Step();
    if (options.asText) fmt::print("{}", Describe(*shown));
    if (options.png.empty()) return 0;
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
    auto window = Window::Open("Brevlin", 1080, 1920);
    auto picture = window ? window->Photograph(Paint(engine)) : nullptr;
    return picture && Save(*picture, options.png) ? 0 : 1;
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

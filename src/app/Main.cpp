// brevlin [--screen PATH [--png FILE | --text]] [--check]
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "engine/Widgets.h"
#include "engine/Window.h"

#include <SDL.h>
#include <SDL_image.h>

namespace {
struct Options {
    std::string screen = "Prefabs/UI/Popups/LevelSelectPopup";
    std::string png;
    float seconds = 1;  // until the picture is taken
    bool isText = false, isCheck = false;
    Vec2 window = {540, 960};
};

Options Read(std::span<char*> words) {
    Options options;
    for (std::size_t i = 1; i < words.size(); ++i) {
        std::string word = words[i], next = i + 1 < words.size() ? words[i + 1] : "";
        if (word == "--screen")
            options.screen = next, ++i;
        else if (word == "--png")
            options.png = next, ++i;
        else if (word == "--after")
            options.seconds = std::stof(next), ++i;
        else if (word == "--text")
            options.isText = true;
        else if (word == "--check")
            options.isCheck = true;
        else
            throw std::invalid_argument("unknown option " + word);
    }
    return options;
}

bool SavePicture(Texture& picture, const std::string& file) {
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(picture.pixels.data(), picture.width, picture.height, 32,
                                                              picture.width * 4, SDL_PIXELFORMAT_ABGR8888);
    bool isSaved = surface && IMG_SavePNG(surface, file.c_str()) == 0;
    SDL_FreeSurface(surface);
    return isSaved;
}

int Check(Engine& engine) {
    std::vector<std::string> complaints;
    for (const std::string& path : engine.resources.List("Prefabs", ".xml")) {
        Ref<SceneObject> object;
        LoadScreen({path, nullptr, false, &complaints}, &object, fieldType<Ref<SceneObject>>);
        if (object) object->Destroy();
        engine.Step();
    }
    for (const std::string& complaint : complaints) fmt::print("{}\n", complaint);
    fmt::print("{}\n",
               complaints.empty() ? "all screens are in order" : fmt::format("{} complaints", complaints.size()));
    return complaints.empty() ? 0 : 1;
}

void Play(Engine& engine, Window& window) {
    auto last = std::chrono::steady_clock::now();
    while (!engine.input.quits) {
        window.Read(engine.input);
        engine.SetScreen(engine.input.screen);
        auto now = std::chrono::steady_clock::now();
        engine.Step(std::min(1 / 15.0f, std::chrono::duration<float>(now - std::exchange(last, now)).count()));
        Painter painter;
        engine.Draw(painter);
        window.Show(painter);
    }
}
}

int main(int count, char** words) {
    try {
        Options options = Read({words, std::size_t(count)});
        RegisterEngineTypes(Types::All());
        Engine engine({.data = "data", .art = "build/play/art"});
        if (options.isCheck) return Check(engine);
        Ref<SceneObject> screen = LoadObject(options.screen);
        if (options.isText) {
            engine.Step();
            fmt::print("{}", Describe(*screen));
            return 0;
        }
        if (!options.png.empty()) SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0), options.window = {1080, 1920};
        auto window = Window::Open("Brevlin", int(options.window.x), int(options.window.y));
        if (!window) return 1;
        if (options.png.empty()) {
            Play(engine, *window);
            return 0;
        }
        for (float time = 0; time < options.seconds; time += 1 / 60.0f) engine.Step();
        Painter painter;
        engine.Draw(painter);
        auto photograph = window->Photograph(painter);
        fmt::print("{} x {}\n", photograph->width, photograph->height);
        return SavePicture(*photograph, options.png) ? 0 : 1;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}

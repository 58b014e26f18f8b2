// LibrarySheet OUT.jpg
// Shows how every level of the library begins, ten in a row, each with its number and its name.
#include "PictureSheet.h"
#include "engine/Screen.h"
#include "engine/Widgets.h"
#include "engine/Window.h"
#include "game/level/MatchGameSceneController.h"
#include "game/match/LevelLibrary.h"
#include "game/startup/Game.h"

#include <SDL.h>

static constexpr int width = 216, height = 384;
static constexpr std::int64_t seed = 5'000'015;  // a small one would draw only two colours

// On a dark band, in the place of the boosts.
static SceneObject& AddCaption(const std::string& text) {
    SceneObject& band = SceneObject::Create("caption");
    band.width = 1080, band.height = 320, band.y = -800, band.order = 100;
    band.Add<Image>().color = Color{60, 30, 65, 255};
    auto& label = SceneObject::Create("text", &band).Add<Label>();
    label.text = text;
    label.size = 76;
    label.color = Color{255, 255, 255, 255};
    label.Object().width = 1080, label.Object().y = 100;
    return band;
}

static std::shared_ptr<Texture> Photograph(const LevelDescription& level, int number, Engine& engine, Window& window) {
    auto scene = LoadObject("Assets/Scenes/MatchGameScene")->Get<MatchGameSceneController>();
    scene->Play({.data = ReadLevelFile("data/" + level.filename + ".json"), .seed = seed});
    scene->StopAllRoutines();  // the goals are not shown first
    scene->Controller().OnIntroHeraldFinished();
    SceneObject& caption = AddCaption(fmt::format("{}  {}", number, level.id));
    for (int i = 0; i < 90; ++i) engine.Step();
    Painter painter;
    engine.Draw(painter);
    auto picture = window.Photograph(painter);
    caption.Destroy();
    scene->Object().Destroy();
    engine.Step();
    return picture;
}

int main(int count, char** words) {
    if (count != 2) return fmt::print(stderr, "LibrarySheet OUT.jpg\n"), 1;
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // nobody reads the events that they would become
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
    Game game({.data = "data", .art = "build/play/art"});
    game.StartServices();
    game.engine.SetScreen({width, height});
    auto window = Window::Open("levels", width, height);
    LevelLibrary library;
    library.Load(*game.engine.resources.ReadText(LevelLibrary::file, ""));

    PictureSheet sheet{.columns = 10, .rows = 344};
    for (const LevelDescription& level : library.GetLevelDescriptions())
        sheet.pictures.push_back(Photograph(level, int(sheet.pictures.size()) + 1, game.engine, *window));
    return sheet.Save(words[1], 60);
}

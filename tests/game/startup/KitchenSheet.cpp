// KitchenSheet OUT.jpg
// Shows the whole kitchen in each of its looks, and two in which every slot has another one.
#include "FurnishedKitchen.h"
#include "engine/Window.h"

#include <SDL.h>
#include <SDL_image.h>

int main(int count, char** words) {
    if (count != 2) return fmt::print(stderr, "KitchenSheet OUT.jpg\n"), 1;
    constexpr int width = 1620, height = 960, columns = 2;
    static const std::vector<std::string> looks = {"Dirty", "Classic", "Coastal", "Modern1", "Farmhouse", "Diner"};
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // nobody reads the events that they would become
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
    FurnishedKitchen kitchen("build/play");
    kitchen.game.engine.SetScreen({width, height});
    auto window = Window::Open("kitchens", width, height);

    std::vector<std::function<std::string(int)>> rooms;
    for (const std::string& look : looks) rooms.emplace_back([=](int) { return look; });
    rooms.emplace_back([](int slot) { return looks[std::size_t(slot) % 6]; });
    rooms.emplace_back([](int slot) { return looks[std::size_t(slot * 5 + 2) % 6]; });
    auto* sheet = SDL_CreateRGBSurfaceWithFormat(0, width * columns, height * int(rooms.size()) / columns, 32,
                                                 SDL_PIXELFORMAT_ARGB8888);
    for (int i = 0; i < int(rooms.size()); ++i) {
        kitchen.Furnish(rooms[std::size_t(i)]);
        kitchen.game.engine.Step();
        Painter painter;
        kitchen.game.engine.Draw(painter);
        auto picture = window->Photograph(painter);
        auto* from = SDL_CreateRGBSurfaceWithFormatFrom(picture->pixels.data(), width, height, 32, width * 4,
                                                        SDL_PIXELFORMAT_RGB888);
        SDL_Rect place{i % columns * width, i / columns * height, 0, 0};
        SDL_BlitSurface(from, nullptr, sheet, &place);
        SDL_FreeSurface(from);
    }
    return IMG_SaveJPG(sheet, words[1], 85) != 0;
}

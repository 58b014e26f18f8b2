// KitchenSheet OUT.jpg
// Shows the whole kitchen in each of its looks, and two in which every slot has another one.
#include "FurnishedKitchen.h"
#include "PictureSheet.h"
#include "engine/Window.h"

#include <SDL.h>

int main(int count, char** words) {
    if (count != 2) return fmt::print(stderr, "KitchenSheet OUT.jpg\n"), 1;
    constexpr int width = 1620, height = 960;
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
    PictureSheet sheet{.columns = 2};
    for (const auto& lookOfSlot : rooms) {
        kitchen.Furnish(lookOfSlot);
        kitchen.game.engine.Step();
        Painter painter;
        kitchen.game.engine.Draw(painter);
        sheet.pictures.push_back(window->Photograph(painter));
    }
    return sheet.Save(words[1], 85);
}

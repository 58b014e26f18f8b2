// ReadmeSheet OUT.jpg
// Draws the picture of the project's README: a furnished home, an opened gift and two of the later levels.
#include "engine/Screen.h"
#include "game/content/QJContentSystem.h"
#include "game/debug/cheats/KitchenJumps.h"
#include "game/debug/cheats/TestUtils.h"
#include "game/economy/hampers/LevelRewardHamperPopup.h"
#include "game/home/IdleHome.h"

#include <SDL.h>
#include <SDL_image.h>

static constexpr int width = 324, height = 576, gap = 8;

static void OpenHome(Bot& bot) {
    TestUtils::SetLevelNumber(31);
    Project().ContentSystem->ContentPackManager.AddPackWithPath("build/play/packs/made/KITCHEN_DINER_ASSETS");
    KitchenJumps kitchen(*KitchenCustomizationController::Find());
    kitchen.UnlockTheme("Diner");
    kitchen.ApplyTheme("Diner");
    bot.game.Start();
    ComesToIdleHome(bot);
}

static void OpenGift(Bot& bot) {
    auto popup = LoadScreen<LevelRewardHamperPopup>(LevelRewardHamperPopup::PopupPath);
    popup->InitWithSpoofData();
    CurrentScene().PopupManager->LaunchPopup(popup);
    bot.Wait(2);
    bot.TouchAt({width / 2, height / 2});
}

int main(int count, char** words) {
    if (count != 2) return fmt::print(stderr, "ReadmeSheet OUT.jpg\n"), 1;
    auto* sheet = SDL_CreateRGBSurfaceWithFormat(0, (width + gap) * 4, height, 32, SDL_PIXELFORMAT_ARGB8888);
    SDL_FillRect(sheet, nullptr, 0xffffffff);
    SDL_Rect place{gap / 2, 0, 0, 0};
    auto photograph = [&](Bot& bot) {
        bot.Wait(3);
        auto picture = bot.game.engine.Screenshot();
        auto* from = SDL_CreateRGBSurfaceWithFormatFrom(picture->pixels.data(), width, height, 32, width * 4,
                                                        SDL_PIXELFORMAT_RGB888);
        SDL_BlitSurface(from, nullptr, sheet, &place);
        SDL_FreeSurface(from);
        place.x += width + gap;
    };
    {
        Bot bot({.art = "build/play/art"});
        bot.game.engine.SetScreen({width, height});
        OpenHome(bot);
        photograph(bot);
        OpenGift(bot);
        photograph(bot);
    }
    for (const char* level : {"86", "97"}) {
        Bot bot({.art = "build/play/art"});
        bot.game.engine.SetScreen({width, height});
        bot.game.StartLevel(level);
        bot.WaitFor([&] { return bot.IsSettled(); });
        photograph(bot);
    }
    return IMG_SaveJPG(sheet, words[1], 90) != 0;
}

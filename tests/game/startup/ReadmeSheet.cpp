// ReadmeSheet OUT.jpg
// Draws the picture of the project's README: a furnished home, an opened gift and two of the later levels.
#include "PictureSheet.h"
#include "engine/Screen.h"
#include "game/content/QJContentSystem.h"
#include "game/debug/cheats/KitchenJumps.h"
#include "game/debug/cheats/TestUtils.h"
#include "game/economy/hampers/LevelRewardHamperPopup.h"
#include "game/home/IdleHome.h"

static constexpr int width = 324, height = 576;

// The level and the theme go in before Start, so home is first built with them. The throw is
// caught nowhere in this program: if home keeps moving, it ends without saving a picture.
static void OpenHome(Bot& bot) {
    TestUtils::SetLevelNumber(31);
    Project().ContentSystem->ContentPackManager.AddPackWithPath("build/play/packs/made/KITCHEN_DINER_ASSETS");
    KitchenJumps kitchen(*KitchenCustomizationController::Find());
    kitchen.UnlockTheme("Diner");
    kitchen.ApplyTheme("Diner");
    bot.game.Start();
    if (!ComesToIdleHome(bot)) throw std::runtime_error("home has never come to rest");
}

static void OpenGift(Bot& bot) {
    auto popup = LoadScreen<LevelRewardHamperPopup>(LevelRewardHamperPopup::PopupPath);
    popup->InitWithSpoofData();
    CurrentScene().PopupManager->Open(popup);
    bot.Wait(2);
    // The touch is in the pixels given to SetScreen, so it lands on the middle of the popup, at
    // 162, 288.
    bot.TouchAt({width / 2, height / 2});
}

int main(int count, char** words) {
    if (count != 2) return fmt::print(stderr, "ReadmeSheet OUT.jpg\n"), 1;
    PictureSheet sheet{.gap = 8};
    // Three more seconds of play pass before each picture, which gives the gift time to open after
    // the touch.
    auto photograph = [&](Bot& bot) {
        bot.Wait(3);
        sheet.pictures.push_back(bot.game.engine.Screenshot());
    };
    {
        // Both pictures come from one game, since the gift opens on top of the home already shown.
        // The block ends that game before the next Bot is made.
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
    return sheet.Save(words[1]);
}

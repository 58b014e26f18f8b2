// PlaySheet OUT.png LEVEL WORDS...
// Plays a level, the home screen if LEVEL is "home", or the first hour of a new player if it is "new", as the words
// say, and lays pictures of it side by side:
//   shot    takes one; film:6:0.2 takes six, 0.2 seconds apart       1.5   waits so many seconds
//   tap     a good move; play goes on with them until the level ends  win, lose   end the level
//   hand    taps where the hand of a tutorial points, once it does
//   any other word is the name of a button to press, once it is there
#include "PictureSheet.h"
#include "engine/Window.h"
#include "game/Bot.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/guidance/TutorialCanvas.h"

#include <SDL.h>

static constexpr int width = 540, height = 960;

static void FollowHand(Bot& bot) {
    TutorialPointerController& hand = *Made<TutorialController>().Canvas().pointer;
    if (!bot.WaitFor([&] { return hand.Target(); }, 60)) throw std::runtime_error("it does not point anywhere");
    bot.TouchAt(*hand.Target() * (float(width) / 1080));
}

static void Do(Bot& bot, const std::string& word, const std::function<void()>& shoot) {
    auto wait = [&](float seconds) { bot.WaitFor([] { return false; }, seconds); };
    auto settle = [&] { bot.WaitFor([&] { return bot.IsSettled(); }); };
    if (word == "shot") {
        shoot();
    } else if (int count = 0; word.starts_with("film:")) {
        float step = 0;
        std::sscanf(word.c_str(), "film:%d:%f", &count, &step);
        for (; count > 0; --count, wait(step)) shoot();
    } else if (word == "hand") {
        FollowHand(bot);
    } else if (word == "tap") {
        settle();
        bot.Tap();
    } else if (word == "play") {
        settle();
        bot.WaitFor([&] { return !bot.Match().InputEnabled || (bot.Tap(), false); }, 120);
    } else if (word == "win") {
        settle();
        bot.Match().ForceLevelWin(0);
    } else if (word == "lose") {
        settle();
        bot.Scene().ForceLevelLose();
    } else if (std::isdigit((unsigned char)word[0]) || word[0] == '.') {
        wait(std::stof(word));
    } else {
        bot.Press(word);
    }
}

int main(int count, char** words) {
    if (count < 4) return fmt::print(stderr, "PlaySheet OUT.png LEVEL WORDS...\n"), 1;
    SDL_setenv("SDL_VIDEODRIVER", "offscreen", 0);
    const std::string_view level = words[2];
    Bot bot({.data = "data", .art = "build/play/art", .hasFirstHour = level == "new"});
    bot.game.engine.SetScreen({width, height});
    if (level == "home" || level == "new")
        bot.game.Start();
    else
        bot.game.StartLevel(words[2]);
    auto window = Window::Open("sheet", width, height);
    PictureSheet sheet;
    auto shoot = [&] {
        Painter painter;
        bot.game.engine.Draw(painter);
        sheet.pictures.push_back(window->Photograph(painter));
    };
    for (int i = 3; i < count; ++i) try {
            Do(bot, words[i], shoot);
        } catch (const std::exception& error) { fmt::print(stderr, "{}: {}\n", words[i], error.what()); }
    return sheet.Save(words[1]);
}

// Plays the events that it is given, and waits where it finds a number of seconds:
//   build/play/SoundSheet music/gameplay 2 gameplay/match_generic*6 0.5 gameplay/special_bomb 3
#include "engine/Engine.h"

#include <SDL.h>

int main(int count, char** words) {
    Engine engine({.art = "build/play/art"});
    for (engine.sounds.Open(); !engine.sounds.HasDevice(); SDL_Delay(10)) engine.Step(0.01f);
    for (std::string word : std::span(words, std::size_t(count)).subspan(1))
        if (word.contains('/')) {
            auto star = word.find('*');
            int times = star == word.npos ? 1 : std::stoi(word.substr(star + 1));
            while (times--) engine.sounds.Play(word.substr(0, star));
        } else
            for (double end = engine.loop.time + std::stod(word); engine.loop.time < end; SDL_Delay(10))
                engine.Step(0.01f);
}

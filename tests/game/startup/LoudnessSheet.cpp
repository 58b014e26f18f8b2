// LoudnessSheet LEVEL...: plays levels quickly and tells their loudest moment, with the sounds that make it.  Each
// sound by itself is measured where it is baked; together they should stay below -2 dB, which leaves room for the
// music.
#include "game/Bot.h"

#include <SDL_mixer.h>
#include <SDL_timer.h>

namespace {
// Adds up what the mixer would, but by the game's time and without its ceiling.
class Tape {
public:
    explicit Tape(const Resources& resources) {
        SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
        for (mixer.Open(); !mixer.HasJustOpened();) SDL_Delay(1);
        for (auto& bundle : ParseJson(*resources.ReadText("Settings/Sounds", ".json")))
            for (auto& [name, fields] : bundle.items()) FromJson(fields, events[name]);
    }

    void Add(const std::string& name, float time) {
        const SoundEvent& event = events.at(name);
        auto [last, isFirst] = lastPlayed.try_emplace(name, time);
        if (name.starts_with("music/") || (!isFirst && time - last->second < Sounds::tooClose)) return;
        last->second = time;
        Mixer::Clip& clip = clips[event.sound];
        if (!clip) clip = Mixer::Read("build/play/art/sounds/" + event.sound + ".ogg");
        std::span from(reinterpret_cast<const std::int16_t*>(clip->abuf), clip->alen / 2);
        auto start = 2 * std::size_t(time * 44100);
        samples.resize(std::max(samples.size(), start + from.size()));
        float factor = std::pow(10.f, event.volume / 20) / 32768;
        for (std::size_t i = 0; i < from.size(); ++i) samples[start + i] += factor * from[i];
    }

    std::pair<float, float> Loudest() const {  // how loud, and when
        auto loudest = std::ranges::max_element(samples, {}, [](float sample) { return std::abs(sample); });
        return {std::abs(*loudest), float(loudest - samples.begin()) / 2 / 44100};
    }

private:
    Mixer mixer;
    std::map<std::string, SoundEvent> events;
    std::map<std::string, Mixer::Clip> clips;
    std::map<std::string, float> lastPlayed;
    std::vector<float> samples = {0};
};
}

int main(int count, char** words) {
    for (const char* level : std::span(words + 1, words + count)) {
        Bot bot;
        Tape tape(bot.game.engine.resources);
        std::vector<std::pair<float, std::string>> heard;
        bot.game.engine.sounds.played.Add(&tape, [&](std::string name) {
            tape.Add(name, bot.time);
            heard.push_back({bot.time, name});
        });
        bot.game.StartLevel(level);
        bot.WaitFor([&] { return bot.IsSettled(); });
        bot.WaitFor([&] { return bot.Match().IsOver() || (bot.Tap(), false); }, 120);
        bot.WaitFor([] { return false; }, 15);

        auto [peak, peakTime] = tape.Loudest();
        std::set<std::string> causes;
        for (auto& [time, name] : heard)
            if (time <= peakTime && time > peakTime - 0.15f) causes.insert(name);
        fmt::print("{:3} {:5.1f} dB  {}\n", level, 20 * std::log10(peak), fmt::join(causes, " "));
    }
}

#include "engine/Engine.h"

#include <SDL.h>
#include <benchmark/benchmark.h>

static void LoadTheSoundsOfALevel(benchmark::State& state) {
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    Engine engine({.art = "build/play/art"});
    for (engine.sounds.Open(); !engine.sounds.HasDevice(); SDL_Delay(10)) engine.Step();
    for (auto _ : state) {
        engine.sounds.Load("LoadOnLevelLoad");  // beside the game
        state.PauseTiming();
        for (int i = 0; i < 100; ++i) engine.Step(), SDL_Delay(10);
        engine.sounds.Unload("LoadOnLevelLoad");
        state.ResumeTiming();
    }
}
BENCHMARK(LoadTheSoundsOfALevel)->Unit(benchmark::kMillisecond)->Iterations(3);

static void LoadASoundWhenItIsPlayed(benchmark::State& state) {
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    Engine engine({.art = "build/play/art"});
    for (engine.sounds.Open(); !engine.sounds.HasDevice(); SDL_Delay(10)) engine.Step();
    for (auto _ : state) {
        engine.Step();
        engine.sounds.Play("gameplay/boost_hammer");
        engine.sounds.Unload("LoadOnLevelLoad");
    }
}
BENCHMARK(LoadASoundWhenItIsPlayed)->Unit(benchmark::kMillisecond);

static void ReadTheTableOfEvents(benchmark::State& state) {
    for (auto _ : state) Engine().sounds.Play("ui/select");
}
BENCHMARK(ReadTheTableOfEvents)->Unit(benchmark::kMillisecond);

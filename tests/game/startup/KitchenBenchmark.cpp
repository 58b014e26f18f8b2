// What it costs to slide across the furnished kitchen at 1080 x 1920, drawn in software, and which pictures are then in
// memory.
#include "../../engine/HiddenWindow.h"
#include "FurnishedKitchen.h"

#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

// Adds up what all threads have used, so two threads busy for 10 ms count as 20, and the result
// can exceed the time by the clock. Only differences between two calls mean anything.
static double ProcessorMilliseconds() {  // of all threads
    timespec time;
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) * 1e-6;
}

static void SlidingAcrossTheKitchen(benchmark::State& state) {
    static const std::vector<std::string> looks = {"Dirty", "Classic", "Coastal", "Modern1", "Farmhouse", "Diner"};
    FurnishedKitchen kitchen("build/play");
    // With 0 the whole kitchen is in one look. With 1 the slots take turns through the six looks:
    // slot 7 gets looks[1], "Classic". That brings in pictures from every look.
    bool isMixed = state.range() != 0;
    kitchen.Furnish([&](int slot) { return isMixed ? looks[std::size_t(slot) % 6] : "Classic"; });
    auto window = OpenHidden(1080, 1920);
    Painter painter;
    std::vector<double> times, processorTimes;
    std::map<std::string, double> shown;  // megabytes of each texture
    for (auto _ : state)
        for (int frame = 0; frame < 240; ++frame) {
            // One full swing in 240 frames: 1080 at frame 0, 0 at frame 60, -1080 at frame 120 and
            // back again. Each part of the way is thus passed twice.
            kitchen.room.x = 1080 * std::cos(float(frame) / 240 * 2 * std::numbers::pi_v<float>);
            kitchen.game.engine.Step();
            // The clock starts after the step, so only drawing is measured, not the game's own
            // work.
            auto start = std::chrono::steady_clock::now();
            double processor = ProcessorMilliseconds();
            kitchen.game.engine.Draw(painter);
            window->Show(painter);
            // OpenGL may put work off. Waiting here makes each frame pay for its own drawing
            // instead of the next one.
            glFinish();
            times.push_back(
                std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
            processorTimes.push_back(ProcessorMilliseconds() - processor);
            // Collects the pictures in use by name, so one drawn many times counts once; textures
            // without a file are left out. Four bytes a pixel and a third more for the mipmaps:
            // 1024 x 1024 gives 5.58 MB.
            for (const Painter::Command& command : painter.commands)
                if (command.texture && !command.texture->file.empty())
                    shown[std::filesystem::path(command.texture->file).stem()] =
                        command.texture->width * command.texture->height * 4 * 1.33 / 1e6;
        }
    // The first half must go before the sorting, which would otherwise put the 120 fastest frames
    // at the front and have them dropped.
    for (auto* each : {&times, &processorTimes}) {
        each->erase(each->begin(), each->begin() + 120);  // the first way reads the pictures
        std::ranges::sort(*each);
    }
    state.counters["median, ms"] = times[times.size() / 2];
    state.counters["CPU median, ms"] = processorTimes[processorTimes.size() / 2];
    // Of the 120 sorted times this is number 114, counted from 0, with five slower ones above it.
    state.counters["worst of 20, ms"] = times[times.size() * 19 / 20];
    double sum = 0;
    std::string list;
    for (auto& [name, size] : shown) sum += size, list += fmt::format("  {:.1f}  {}\n", size, name);
    state.counters["pictures, MB"] = sum;
    fmt::print("In memory, in MB:\n{}", list);
}
BENCHMARK(SlidingAcrossTheKitchen)->Unit(benchmark::kMillisecond)->Iterations(1)->ArgName("mixed")->Arg(0)->Arg(1);

// From the tap on a card to the frame in which its look is tried, with pictures that have never been shown before.
static void TryingALook(benchmark::State& state) {
    FurnishedKitchen kitchen("build/play");
    // A look that is not among the themes tried below, so that each of them is new when its turn
    // comes.
    kitchen.Furnish([](int) { return "Classic"; });
    auto window = OpenHidden(1080, 1920);
    Painter painter;
    // A whole frame including the game's step, unlike in the sliding above, because the wait after
    // a tap includes it.
    auto frame = [&] {
        kitchen.game.engine.Step();
        kitchen.game.engine.Draw(painter);
        window->Show(painter);
        glFinish();
    };
    std::vector<double> times, processorTimes;
    for (auto _ : state)
        for (const char* theme : {"Coastal", "Modern1"})
            for (const char* slot : {"Window", "Wallpaper", "Tiles", "Cabinet", "Worktop", "WindowOrnament"}) {
                // Ten frames without measuring, so that what the previous look set going does not
                // count for the next.
                for (int i = 0; i < 10; ++i) frame();
                // Started before the sprite is loaded, so the time covers both the loading and the
                // first frame with the new look.
                auto start = std::chrono::steady_clock::now();
                double processor = ProcessorMilliseconds();
                // The slot is found by the printed name of its category, so the names in the list
                // above must match those of the enum exactly. One that does not match changes
                // nothing and measures a plain frame.
                for (auto& item : kitchen.room.GetAll<KitchenCustomizationItem>())
                    if (fmt::format("{}", item->CustomizationCategory) == slot)
                        item->LoadSprite({.basePath = fmt::format("Kitchen/{}/_{}", theme, slot)}, 1);
                frame();
                times.push_back(
                    std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
                processorTimes.push_back(ProcessorMilliseconds() - processor);
                fmt::print("{} {}: {:.1f} ms, CPU {:.1f} ms\n", theme, slot, times.back(), processorTimes.back());
            }
    // Sorted only after each time was printed with its theme and slot, as the order is lost here.
    // Of the twelve values the median is the seventh.
    std::ranges::sort(times);
    std::ranges::sort(processorTimes);
    state.counters["median, ms"] = times[times.size() / 2];
    state.counters["CPU median, ms"] = processorTimes[processorTimes.size() / 2];
    state.counters["CPU worst, ms"] = processorTimes.back();
}
BENCHMARK(TryingALook)->Unit(benchmark::kMillisecond)->Iterations(1);

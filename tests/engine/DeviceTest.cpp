#include "HiddenWindow.h"
#include "ScratchFolder.h"
#include "engine/Engine.h"
#include "engine/Widgets.h"

#include <thread>

TEST(Device, TakesScreenshotsAndKeepsAClipboardWithAndWithoutAWindow) {
    for (bool hasWindow : {false, true}) {
        auto window = hasWindow ? OpenHidden(20, 20) : nullptr;
        Engine engine;
        if (window) engine.device.Attach(*window);
        engine.SetWindowSize({54, 96});
        if (window) window->Read(engine.input);
        SceneObject& upperHalf = SceneObject::Create("upper half");
        upperHalf.anchor = {{0, 0.5f}, {1, 1}};
        upperHalf.Add<Image>().color = {255, 0, 0, 255};
        for (int scale : {1, 3, 1}) {
            auto shot = engine.Screenshot(scale);
            ASSERT_TRUE(shot);
            EXPECT_EQ(std::pair(shot->width, shot->height), std::pair(54 * scale, 96 * scale));
            EXPECT_EQ(std::pair(shot->pixels.front(), shot->pixels.back()), std::pair(0xFFFF0000, 0xFF000000));
        }
        EXPECT_FALSE(engine.Screenshot(10'000)) << "more than any driver can";
        engine.device.SetClipboard("Zoë");
        EXPECT_EQ(engine.device.Clipboard(), "Zoë");
    }
}

TEST(Device, SharesAFileWithoutReplacingAnother) {
    ScratchFolder folder;
    Engine engine;
    auto share = [&](const std::filesystem::path& file) {
        std::string outcome;
        auto task = [&](this auto) -> Task<> {
            auto copy = co_await engine.device.ShareFile(file);
            outcome = copy ? copy->filename() : "failed";
        }();
        while (!task.IsEnded()) engine.Step(), std::this_thread::yield();
        return outcome;
    };
    EXPECT_EQ(share(folder.Write("Soup.pdf", "first")), "failed") << "nothing of the player's without a window";
    engine.device.documents = folder.path / "Documents";
    EXPECT_EQ(share(folder.path / "Soup.pdf"), "Soup.pdf");
    EXPECT_EQ(share(folder.Write("Soup.pdf", "second")), "Soup (2).pdf");
    EXPECT_EQ(share(folder.path / "Missing.pdf"), "failed");
    EXPECT_EQ(folder.Read("Documents/Soup.pdf") + folder.Read("Documents/Soup (2).pdf"), "firstsecond");
}

TEST(Quitting, IsAnnouncedOnceInTheFrameInWhichItIsAskedFor) {
    int announced = 0;
    auto listen = [&](Engine& engine) { engine.willQuit.Add(&announced, [&announced] { ++announced; }); };
    {
        Engine engine;
        listen(engine);
        (void)[&](this auto)->Task<> {
            co_await EndOfFrame();
            engine.Quit();
        }
        ();
        engine.Step();
        EXPECT_EQ(announced, 1);
        engine.Step();
    }
    for (bool quits : {false, true}) {
        Engine engine;
        listen(engine);
        if (quits) engine.Quit();  // and no frame follows
    }
    EXPECT_EQ(announced, 2);
}

TEST(Device, PrefersTheDesktopsLanguagesWithTheCountryOfItsHabits) {
    const struct {
        const char *lang, *language, *everything, *expected;
    } cases[] = {{"de_AT.UTF-8", "", "", "de-AT"},
                 {"en_US.UTF-8", "de", "", "de-US"},
                 {"de_DE.UTF-8", "en_GB:fr", "", "en-DE fr-DE"},
                 {"de_DE.UTF-8", "zh_TW", "", "zh-TW"},
                 {"en_US.UTF-8", "", "fr_FR.UTF-8", "fr-FR"},
                 {"de", "", "", "de"},
                 {"C.UTF-8", "", "", ""}};
    std::map<std::string, std::string> before;
    for (const char* name : {"LANG", "LANGUAGE", "LC_ALL"})
        if (const char* value = std::getenv(name)) before[name] = value;
    for (const auto& each : cases) {
        setenv("LANG", each.lang, 1);
        setenv("LANGUAGE", each.language, 1);
        setenv("LC_ALL", each.everything, 1);
        std::vector<std::string> found;
        for (const std::string& locale : Device::Locales())
            if (std::ranges::count(found, locale) == 0) found.push_back(locale);
        const std::string text = fmt::format("{}", fmt::join(found, " "));
        EXPECT_TRUE(text.starts_with(each.expected)) << text;
    }
    for (const char* name : {"LANG", "LANGUAGE", "LC_ALL"})
        before.contains(name) ? setenv(name, before[name].c_str(), 1) : unsetenv(name);
}

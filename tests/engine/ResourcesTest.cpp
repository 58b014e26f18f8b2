/*
 * Checks how mounted folders add to and hide the engine's own screens and pictures, and that names
 * can't lead out of those folders. The fixture writes files into a scratch folder, mounts parts of
 * it and looks at what the loaders then return. Mounting and unmounting must take effect on the
 * next load, so the same name is asked for before and after. Log messages are collected for the
 * tests that need the exact complaint.
 */
#include "ScratchFolder.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "engine/Widgets.h"

namespace {
struct Packs : testing::Test {
    ScratchFolder folder;
    Engine engine{{.data = folder.path / "data"}};
    std::vector<std::string> logged;
    // The sink writes into the member above it, so the destructor's body puts the old one back
    // while that member still exists.
    LogSink before = SetLogSink([this](LogLevel, const std::string& text) { logged.push_back(text); });
    ~Packs() override { SetLogSink(before); }

    std::filesystem::path WritePicture(const std::string& name, int width) {
        auto file = folder.Write(name, "");
        SavePicture({.width = width, .height = 1, .pixels = std::vector<std::uint32_t>(std::size_t(width), ~0u)}, file);
        return file;
    }
    // As an image and as an inline picture; 0 where it is missing.
    int WidthOf(const std::string& name) {
        // Images and inline pictures in texts take different ways to a texture. Comparing both
        // here makes each caller check that they agree on the name, also when it is missing.
        Image image;
        image.picture = name;
        auto texture = image.Shown()->texture;
        auto text = engine.texts.Shape("<sprite name=\"" + name + "\">", {}, 0);
        bool isInline = !text->glyphs.empty() && text->glyphs[0].isPicture;
        EXPECT_EQ(isInline ? text->glyphs[0].letter.texture : nullptr, texture) << name;
        return texture ? texture->width : 0;
    }
};
}

TEST_F(Packs, ScreensComeAndGoWithThem) {
    folder.Write("data/Sale.xml", R"(<Object name="sale"><Include file="Art"/></Object>)");
    folder.Write("data/Art.xml", R"(<Fragment><Object name="plain"/></Fragment>)");
    folder.Write("pack/Art.xml", R"(<Fragment><Object name="winter"/></Fragment>)");
    folder.Write("pack/Offer.xml", R"(<Object name="offer"/>)");
    auto names = [] { return LoadObject("Sale")->Children().at(0)->name + " " + LoadObject("Offer")->name; };
    EXPECT_EQ(names(), "plain Object");
    engine.Mount(folder.path / "pack");
    // The same folder under another spelling is no second mount: the single Unmount below, spelled
    // in a third way, is enough to bring the plain screen back.
    engine.Mount(folder.path / "pack/");
    EXPECT_EQ(names(), "winter offer");
    engine.Unmount(folder.path / "./pack");
    EXPECT_EQ(names(), "plain Object");
}

TEST_F(Packs, ACorruptedScreenIsNamedAndNeitherHangsNorCrashes) {
    // 50,000 opening tags followed by as many closing ones are well formed, so only the limit on
    // depth can reject them. A reader that simply recursed could run out of stack here.
    std::string deep;
    for (auto tag : {"<Object>", "</Object>"})
        for (int i = 0; i < 50'000; ++i) deep += tag;
    const std::pair<std::string, std::string> cases[] = {
        {R"(<Object><Include file="Bad"/><Include file="Bad"/><Include file="Bad"/></Object>)", "include each other"},
        {deep, "nested too deeply"},
        {"<Object/><Object/>", "a second root element"},
        {R"(<Object><Clip name="Entry" next="Idel"/></Object>)", "there is no such clip"},
        {"<Slot/>", "the root is no Object"},
        {R"(<Clip name="Entry"/>)", "it belongs into an object"},
    };
    for (auto& [text, complaint] : cases) {
        folder.Write("pack/Bad.xml", text);
        engine.Mount(folder.path / "pack");
        // Cleared after mounting, so that the first line is what loading the screen has to say.
        logged.clear();
        LoadObject("Bad");
        ASSERT_FALSE(logged.empty()) << complaint;
        EXPECT_TRUE(logged[0].starts_with("Bad.xml:") && logged[0].ends_with(complaint)) << logged[0];
        engine.Unmount(folder.path / "pack");
    }
}

TEST_F(Packs, PicturesHaveNamesAndUncoverWhatTheyHid) {
    WritePicture("first/Offers/banner.png", 2);
    WritePicture("second/Offers/banner.png", 3);
    folder.Write("second/index", "page p 4 1 1\nbaked 0 0 4 1 0 0 0 0 0 0 0\n");
    // A page of 4 x 1 pixels with 4 bytes each takes 16 bytes.
    folder.Write("second/p.pixels", std::string(16, 'x'));
    EXPECT_EQ(WidthOf("Offers/banner"), 0);
    engine.Mount(folder.path / "first");
    EXPECT_EQ(WidthOf("Offers/banner"), 2);
    engine.Mount(folder.path / "second");
    EXPECT_EQ(WidthOf("Offers/banner"), 3);
    EXPECT_EQ(WidthOf("baked"), 4);
    engine.Unmount(folder.path / "second");
    EXPECT_EQ(WidthOf("baked"), 0);

    engine.pictures.AddFile("Offers/banner", WritePicture("download", 5), "event");
    EXPECT_EQ(WidthOf("Offers/banner"), 5);
    // The damaged file still replaces the event's earlier picture of that name. As it can't be
    // shown itself, the banner of the first pack, 2 wide, comes back into view.
    engine.pictures.AddFile("Offers/banner", folder.Write("download", "damaged"), "event");
    EXPECT_EQ(WidthOf("Offers/banner"), 2);
    engine.pictures.Remove("event");
    engine.Unmount(folder.path / "first");
    EXPECT_EQ(WidthOf("Offers/banner"), 0);
    EXPECT_EQ(engine.CountLoaded().textures, 0);
}

TEST_F(Packs, NoPathLeavesItsFolders) {
    folder.Write("secret.xml", R"(<Fragment><Object name="secret"/></Fragment>)");
    folder.Write("pack/a/own.xml", "<Object/>");
    // A relative link is resolved from the folder it lies in, so this one leads to secret.xml
    // beside the pack, and "up" below leads to the whole scratch folder.
    std::filesystem::create_symlink("../secret.xml", folder.path / "pack/link.xml");
    std::filesystem::create_symlink("..", folder.path / "pack/up");
    std::filesystem::create_symlink(WritePicture("secret.png", 1), folder.path / "pack/link.png");
    folder.Write("secret.pixels", "xxxx");
    folder.Write("pack/index", "page ../secret 1 1 1\nbaked 0 0 1 1 0 0 0 0 0 0 0\n");
    folder.Write("pack/Thief.xml", R"(<Object><Include file="../secret"/></Object>)");
    engine.Mount(folder.path / "pack");

    std::string paths[] = {folder.path / "secret", "../secret", "a/../../secret", "..\\secret", "link", "up/secret",
                           {"a/own.xml\0", 10}};
    for (const std::string& path : paths) EXPECT_FALSE(engine.resources.Find(path, ".xml")) << path;
    for (std::string below : {"..", "up", folder.path.c_str()})
        EXPECT_FALSE(std::ranges::any_of(engine.resources.List(below, ".xml"), [](auto& name) {
            return name.ends_with("secret");
        })) << below;
    // The links are left out, though link.xml has the right ending and a readable target.
    EXPECT_EQ(engine.resources.List("", ".xml"), (std::vector<std::string>{"Thief", "a/own"}));
    EXPECT_FALSE(LoadObject("Thief")->Find("secret"));
    EXPECT_FALSE(engine.pictures.TryFind("link") || engine.pictures.TryFind("baked"));
}

/*
 * Follows archives of texts from a test server into the game's localised texts. The single test is
 * one long story on one device folder: download, uninstall, change of language, removal on the
 * server and an offline start, each step building on the state left by the one before.
 */
#include "game/OnlineSession.h"
#include "game/framework/text/LocalisationUtils.h"
#include "packages/ContentEngineService/ContentEngineService.h"
#include "packages/DLCService/DLCService.h"
#include "packages/Localisation/LocalisationManager.h"

TEST(TextPacks, ArriveByThemselvesFollowTheLanguageAndGoAgain) {
    TemporaryFolder device, content;
    UnencryptedFileSystem archives(content.path + "/archives");
    // Archives are recognised by their names in any case: both loca-zip folders count, while "no
    // texts" doesn't, so its "Never" must not appear.
    ASSERT_TRUE(archives.SaveFile("1-Loca-Zip/mtf_en.json", R"({"Info[LevelLost]": "First"})"));
    ASSERT_TRUE(archives.SaveFile("2-loca-zip/mtf_en.json", R"({"Prompt[Okay]": "{1}"})"));
    ASSERT_TRUE(archives.SaveFile("2-loca-zip/mtf_de.json", R"({"Prompt[Okay]": "{0}, Chef"})"));
    ASSERT_TRUE(archives.SaveFile("no texts/mtf_en.json", R"({"Info[LevelLost]": "Never"})"));
    TestServer server("", content.path);
    auto text = [](const char* key, const TextParameters& parameters = {}) {
        return LocalisationUtils::GetLocalisedTextFromKey(key, parameters);
    };
    std::string shipped;
    {
        OnlineSession session(device.path, server.settings);
        session.StepUntil([] { return bool(Project().DeferredConnector); });
        // Read before the downloaded text arrives, to compare with later.
        shipped = text("Info[LevelLost]");
        session.StepUntil([&] { return text("Info[LevelLost]") == "First" && text("Prompt[Okay]") == "{1}"; });
        // {1} asks for a second parameter and only one is given, so the key itself comes back.
        EXPECT_EQ(text("Prompt[Okay]", {"Ja"}), "Prompt[Okay]");  // its place does not fit

        auto files = ServiceManager::Get<DLCService>();
        for (const std::string& id : files->GetAllDLCFileIds({.type = ManifestType::OTAContent}))
            files->RequestDLCFileUninstall(id);
        // The shipped text is back at once, before the files are fetched again unasked.
        EXPECT_EQ(text("Info[LevelLost]"), shipped);
        session.StepUntil([&] { return text("Info[LevelLost]") == "First" && text("Prompt[Okay]") == "{1}"; });

        auto language = ServiceManager::Get<LocalisationManager>();
        language->SetCurrentLanguage("de");
        EXPECT_EQ(text("Prompt[Okay]", {"Ja"}), "Ja, Chef");
        // The first archive has no German file, and its English text must not stand in.
        EXPECT_NE(text("Info[LevelLost]"), "First");
        language->SetCurrentLanguage("en");

        std::filesystem::remove_all(content.path + "/archives/2-loca-zip");
        const Task<bool> fetch = ServiceManager::Get<ContentEngineService>()->FetchNow();
        session.StepUntil([&] { return fetch.IsEnded(); });
        ServiceManager::Get<ContentEngineService>()->UpdateData();
        session.StepUntil([&] { return text("Prompt[Okay]") != "{1}"; });
        // Only the texts of the archive that was removed go away.
        EXPECT_EQ(text("Info[LevelLost]"), "First");
    }
    // The online session has ended with its block, so this one can rely only on what was stored on
    // the device.
    OnlineSession offline(device.path, {.offline = true});
    offline.StepUntil([&] { return text("Info[LevelLost]") == "First"; });
    // If the shipped text were "First" as well, the waits above would prove nothing.
    EXPECT_NE(shipped, "First");
}

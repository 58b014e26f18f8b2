/*
 * Checks which manifest of the game's content counts at a start: the one that ships, the one kept
 * from an earlier run, or the server's. Serve prepares the server's answers, and Start then acts
 * as a launch of the game with a new DLCService and provider on the same phone, and returns the
 * source chosen and the files listed. What one start keeps on the disk decides the next, so the
 * order of the starts within a test matters. The last test covers the manifests that are made from
 * the content catalogue.
 */
#include "packages/DLCService/CatalogueManifests.h"
#include "packages/DLCService/DLCService.h"
#include "packages/DLCService/GameContentManifestProvider.h"
#include "packages/FileManagement/Cipher.h"
#include "packages/FileManagement/ZipArchive.h"
#include "packages/gamemanager/DevicesTest.h"

#include <list>

namespace {
struct GameContentManifests : DevicesTest {
    Device phone;
    // A list leaves its elements in place as it grows, so files and the providers can go on
    // pointing to earlier ones.
    std::list<DLCService> starts;  // all of them, as earlier ones may still look at the disk
    std::list<GameContentManifestProvider> providers;
    Ref<DLCService> files;
    std::int64_t secondsForRefresh = 3600;
    std::function<bool(const std::string&)> isNeededAtStart;

    GameContentManifests() {
        Launch(phone);
        LogIn(phone);
        // Drops the calls of the login, so that tests can expect an empty list.
        server->TakeCalls();
    }
    // A copy as it ships, with one file.
    static std::string Shipped(const std::string& version, const std::string& file) {
        // Doubled braces stand for single ones in the result. The date is fixed at the start of
        // 2026, and the tests choose the server's dates to match or exceed it.
        return fmt::format(R"({{"dlc_manifest_list": [{{"asset_id": "{0}", "source_url": "https://cdn.brevlin.test/{0}",
            "checksum": "c", "size": 1, "type": 1}}], "version_name": "{1}", "updated_at": "2026-01-01T00:00:00Z"}})",
                           file, version);
    }
    // The server's next two answers: which manifest there is, and its files, of which one has no size.
    void Serve(const std::string& updated, const std::string& file, bool isProcessed = true,
               const std::string& md5 = "m") {
        // Both answers carry the same head: the first gives only this, the second adds the files.
        // The uuid has a slash in it, which must arrive encoded in the second request.
        const std::string head =
            fmt::format(R"("updated-at": "{}", "game-code": "qj", "uuid": "u/1", "version-name": "1.0 beta")", updated);
        server->Add({.route = "GET /dlc/versions?filter[version_name]=1%2E0%20beta",
                     .status = 200,
                     .body = R"({"versioned-manifests": [{)" + head + "}]}"});
        std::string list;
        // The second file is always there with size 0, and must never appear in what Start
        // returns.
        for (auto [name, size] : {std::pair(file, 5), {std::string("empty.zip"), 0}})
            list += fmt::format(R"({}{{"device-type": [], "language": [], "content-scale": [], "file-name": "{}",
                                "game-code": "qj", "link": "https://cdn.brevlin.test/{}", "md5": "{}", "size": {},
                                "uuid": "f", "processed": true}})",
                                list.empty() ? "" : ", ", name, name, md5, size);
        server->Add(
            {.route = "GET /dlc/versions/u%2F1",
             .status = 200,
             .body = fmt::format(R"({{"versioned-manifest": {{{}, "dlc-list": [{}], "all-files-processed": {}}}}})",
                                 head, list, isProcessed)});
    }
    // Starts the downloads, and tells which manifest counts.
    std::string Start(std::optional<std::string> shipped,
                      ManifestProviderStartupPolicy policy = ManifestProviderStartupPolicy::LocalOverRemote) {
        // Must be in place before the provider, which reads the request from the service it is
        // given.
        files = &starts.emplace_back(DLCService::Surroundings{
            .folder = phone.folder.path, .requestProvider = &*provider, .connectivityService = &*phone.connectivity});
        files->gameContentRequest = {.version = "1.0 beta",
                                     .platform = DLCPlatform::Android,
                                     .startupPolicy = policy,
                                     .minSecondsForRefresh = secondsForRefresh,
                                     .maxSecondsForRefresh = secondsForRefresh,
                                     .isNeededAtStart = isNeededAtStart};
        Await(providers.emplace_back(files, &*phone.game, UnencryptedFileSystem(phone.folder.path), std::move(shipped))
                  .Initialise());
        // Gives, for example, "Embedded old.zip", or only "None" if no manifest counts.
        std::string listed;
        for (const std::string& id : files->GetAllDLCFileIds({.type = ManifestType::GameContent}))
            listed += " " + files->GetDLCFileName(id);
        return fmt::format("{}{}", files->gameContentStatus.manifestSource, listed);
    }
    std::string Kept() const {  // the list for the next start
        return UnencryptedFileSystem(phone.folder.path).LoadFile(GameContentManifestProvider::cachedFile).value_or("");
    }
    void WaitUntil(const std::function<bool()>& condition) {
        // There is no limit: a condition that never comes true keeps the test running. Only the
        // latest start is updated, though earlier ones still exist.
        for (; !condition(); Frame()) {
            phone.connectivity->HandleUpdate(0);
            files->HandleUpdate(0);
        }
    }
};
}

TEST_F(GameContentManifests, AServersCountsFromTheNextStartUnlessThereIsNoOther) {
    const std::string shipped = Shipped("1.0 beta", "old.zip");
    // The same date as the shipped one, so it is not newer and must not replace it.
    Serve("2026-01-01T00:00:00Z", "same.zip");
    EXPECT_EQ(Start(shipped), "Embedded old.zip");
    Serve("2026-02-01T00:00:00Z", "new.zip");
    EXPECT_EQ(Start(shipped), "Embedded old.zip");
    // The newer list doesn't change the running game; it is kept on the disk for the next start.
    WaitUntil([&] { return Kept().contains("new.zip"); });
    EXPECT_EQ(Start(shipped), "RemoteCached new.zip");
    // No further answers were prepared, so the refresh fails, and the kept list counts all the
    // same.
    EXPECT_TRUE(files->gameContentStatus.lastRemoteRefreshResult.WasError);

    // One is no JSON and the other has no contents; with either, the shipped manifest must step
    // in.
    for (const char* damaged : {"{", "{}"}) {
        ASSERT_TRUE(
            UnencryptedFileSystem(phone.folder.path).SaveFile(GameContentManifestProvider::cachedFile, damaged));
        EXPECT_EQ(Start(shipped), "Embedded old.zip");
    }
    EXPECT_EQ(Start("[]"), "None");
    EXPECT_EQ(Start(std::nullopt), "None");
    // A manifest whose files the server hasn't finished processing is passed over, even if there
    // is no other.
    Serve("2026-03-01T00:00:00Z", "unfinished.zip", false);
    EXPECT_EQ(Start(std::nullopt), "None");
    Serve("2026-03-01T00:00:00Z", "");  // no file that could be fetched
    EXPECT_EQ(Start(std::nullopt), "None");
    Serve("2026-03-01T00:00:00Z", "first.zip");
    // With nothing on the device to fall back on, the server's counts at once.
    EXPECT_EQ(Start(std::nullopt), "Remote first.zip");
    Serve("2026-04-01T00:00:00Z", "newest.zip");
    EXPECT_EQ(Start(shipped, ManifestProviderStartupPolicy::RemoteOverLocal), "Remote newest.zip");
}

TEST_F(GameContentManifests, ANewerOneWaitsForThePacksWithoutWhichNoGameBegins) {
    const std::string shipped = Shipped("1.0 beta", "old.zip"), pack = MakeZipArchive({{"level.json", "new"}});
    // The real checksum is needed here, as the pack must pass verification when it finally comes.
    Md5 md5;
    md5.Add(pack);
    isNeededAtStart = [](const std::string& file) { return file.ends_with("new.zip"); };
    // These use up the three attempts, so the pack ends in CriticalError.
    server->Add({.route = "GET /new.zip", .times = 3, .status = 503});
    Serve("2026-02-01T00:00:00Z", "new.zip", true, ToHex(md5.Finish()));
    EXPECT_EQ(Start(shipped), "Embedded old.zip");
    WaitUntil([&] { return !files->GetAllDLCFileIds({.state = DLCFileState::CriticalError}).empty(); });
    // Keeping the list now would let the next start depend on a pack that isn't there.
    EXPECT_EQ(Kept(), "");

    server->Add({.route = "GET /new.zip", .status = 200, .body = pack});
    // Lets the pause before the next try pass within a few hundred frames.
    secondsOfFrame = 1;
    WaitUntil([&] { return Kept().contains("new.zip"); });
    server->TakeCalls();
    EXPECT_EQ(Start(shipped), "RemoteCached new.zip");
    WaitUntil([&] { return files->GetAllDLCFileIds({.state = DLCFileState::Installed}).size() == 1; });
    // The pack was fetched before its list was kept, so this start finds it on the disk.
    EXPECT_TRUE(TakeCalls("GET /new.zip").empty());
}

// Else the packs that ship with a new build would count for nothing.
TEST_F(GameContentManifests, TheOneThatShipsReplacesThatOfAnOlderBuild) {
    for (const char* version : {"0.9", "1.0 beta"}) {
        // A year before the shipped one. That date decides, as the result is the same whether the
        // kept version is the one asked for or not.
        const std::string older = Replaced(Shipped(version, "older.zip"), "2026", "2025");
        ASSERT_TRUE(UnencryptedFileSystem(phone.folder.path).SaveFile(GameContentManifestProvider::cachedFile, older));
        EXPECT_EQ(Start(Shipped("1.0 beta", "old.zip")), "Embedded old.zip");
        // The shipped 1.1 is not the 1.0 beta that Start asks for, so the kept list counts in
        // spite of its age.
        EXPECT_EQ(Start(Shipped("1.1", "old.zip")), "RemoteCached older.zip");  // which nobody has asked for
    }
}

TEST_F(GameContentManifests, AMockKeepsTheServerOut) {
    // The version alone marks a mock, and it must keep the later refresh away as well as the first
    // request.
    EXPECT_EQ(Start(Shipped(GameContentManifest::MockManifestVersion, "mock.zip")), "EmbeddedMock mock.zip");
    EXPECT_TRUE(server->TakeCalls().empty());
}

TEST_F(GameContentManifests, AreNotAskedForWithoutAPauseWhateverTheSettingsSay) {
    // Sets both the shortest and the longest pause to nothing.
    secondsForRefresh = 0;
    Start(std::nullopt);
    server->TakeCalls();
    secondsOfFrame = 0.001;
    // Together these frames are a tenth of a second, in which a pause of zero would have led to
    // new requests.
    for (int i = 0; i < 100; ++i) Frame();
    EXPECT_TRUE(server->TakeCalls().empty());
}

TEST(CatalogueManifests, ListOnlyFilesThatCanBeDownloaded) {
    ContentCatalogModel catalogue;
    auto addOta = [&](const std::string& id, const std::string& type, ZipPayloadContentModel zip) {
        OTAModel& ota = catalogue.OtaCatalog.Catalog[id];
        ota.Type = type;
        ota.ZipData = std::move(zip);
    };
    // The fields are the link, the checksum, the name and the size. The three after this one each
    // fail in one point: the type, the size or the checksum.
    addOta("1", "zip", {"link", "md5", "whole", 1});
    addOta("2", "json", {"link", "md5", "no zip", 1});
    addOta("3", "zip", {"link", "md5", "no size", 0});
    addOta("4", "zip", {"link", "", "no checksum", 1});
    // The third field is the one that gets listed, and an asset without it is left out. Here no
    // size or checksum is asked for, and whatever isn't a zip becomes an Asset.
    catalogue.EventCatalog.Catalog["e"].Assets = {{"a", "zip", "archive"}, {"b", "png", "picture"}, {"c", "zip", ""}};
    auto list = [](const DLCManifest& manifest) {
        std::string text;
        for (const DLCFileManifest& file : manifest.files) text += fmt::format("{} {} ", file.assetId, file.type);
        return text;
    };
    EXPECT_EQ(list(OTAContentManifest(catalogue)), "whole Zip ");
    EXPECT_EQ(list(EventContentManifest(catalogue)), "archive Zip picture Asset ");
}

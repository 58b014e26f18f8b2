/*
 * Follows a need for content from its written requests down to the files released for download.
 * Requests resolve against the catalogue into packs with priorities, the priorities of the needs
 * are gathered per pack, and the slot manager lets a limited number of files through to the
 * download service. The fixture wires these layers together as real objects, and a test has to
 * call Load before Need, as nothing resolves without a catalogue. Two further tests cover how
 * requests are generated from what is shown, and how folders of other downloads are requested by
 * file name.
 */
#include "game/content/OTAFolders.h"
#include "game/content/downloads/ContentAvailabilityManager.h"
#include "game/content/downloads/QJContentDownloader.h"
#include "game/content/downloads/QJDownloadSlotManager.h"
#include "game/content/needs/DependencyPriorityManager.h"
#include "game/content/needs/PackPriorityManager.h"
#include "game/content/needs/QJContentPriorityProcessor.h"
#include "game/content/needs/VirtualDependencyGenerators.h"
#include "game/content/packs/ContentPackManager.h"

#include "packages/FileManagement/FileSystem.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "packages/FileManagement/ZipArchive.h"
#include "server/NetworkTest.h"

// The layers below the gates, over a real download service.  Packs of which a copy ships are installed, and all others
// wait for a download, which fails.
struct ContentNeeds : NetworkTest {
    // Declared first, so the folders exist before the services that are given their paths and are
    // removed after them.
    TemporaryFolder device, shipped;
    // The base's provider is dereferenced while the fixture is still being constructed, so it must
    // be filled before SetUp runs.
    DLCService files{{.folder = device.path, .requestProvider = &*provider, .builtInFolder = shipped.path}};
    ContentPackManager packs;
    ContentCatalogManager catalog{{"V1", "ANDROID", "HI", "EN"}, packs};
    QJContentDownloader downloader{catalog, files};
    // Shared by the layers below: the dependency priorities are given it to fill, while the slots
    // and the availability work from the same values.
    PackPriorityManager packPriorities;
    DependencyPriorityManager priorities{packPriorities};
    QJDownloadSlotManager slots{downloader, packPriorities};
    ContentAvailabilityManager availability{catalog, packPriorities, downloader, files};
    QJContentPriorityProcessor processor{priorities, downloader};

    static std::string Named(const std::string& pack) { return "V1_ALL_ANY_UNI_" + pack; }
    // The address also serves as the file's id in the download service, which is why tests pass it
    // to RequestDLCFileUninstall.
    static std::string Address(const std::string& pack) { return "https://packs.test/" + Named(pack) + "_1a2b.zip"; }

    // Call it before Load. The archive bears the file name at the end of Address, by which the
    // service can find the built-in copy. ASSERT_TRUE leaves only this helper when it fails, not
    // the test.
    void Ship(const std::string& pack) {
        std::string archive = MakeZipArchive({{"Info.json", fmt::format(R"({{"Name": "{}"}})", Named(pack))}});
        ASSERT_TRUE(UnencryptedFileSystem(shipped.path).SaveFile(Named(pack) + "_1a2b.zip", archive));
    }
    // Each file counts 100 bytes, so the expected sizes are 100 times the number of names. With a
    // single attempt allowed, a download that fails is reported as failed without further tries.
    void Load(const std::vector<std::string>& names) {
        DLCManifest manifest;
        for (const std::string& name : names)
            manifest.files.push_back({Named(name), Address(name), "", 100, DLCFileType::Zip});
        Await(files.LoadDLCManifest(manifest));
        files.SetMaxDownloadAttempts(1);
        EXPECT_TRUE(WaitUntil([&] { return downloader.IsCatalogReady(); }));
    }
    // Tests the condition before the first frame, so one that already holds costs no step.
    // Otherwise it updates the service and runs frames for up to 30 seconds of loop time.
    bool WaitUntil(const std::function<bool()>& condition) {
        for (double end = loop.realTime + 30; loop.realTime < end; Frame()) {
            if (condition()) return true;
            files.HandleUpdate(0);
        }
        return false;
    }
    ContentDependency Need(const std::string& name, const std::vector<std::string>& requests) {
        VirtualContentDependency need(name);
        for (const std::string& request : requests) need.AddRequest({request, 1});
        // value() throws when the catalogue isn't ready, so a forgotten Load shows up here.
        return need.TryResolve(catalog).value();
    }
    std::set<std::string> Released() {  // for download
        std::set<std::string> released;
        // Cuts the short name out of the address. Address("") has 43 characters, 34 before the
        // name and 9 after it, so for pack A with 44 characters this takes 1 character from
        // position 34.
        for (const std::string& file : files.GetAllDLCFileIds())
            if (files.GetDLCFileDownloadPriority(file) > 0)
                released.insert(file.substr(Address("").size() - 9, file.size() - Address("").size()));
        return released;
    }
    AvailabilityState StateOf(const ContentDependency& need) {
        return availability.CreateAggregateAvailabilityStatus(need.Packs).State();
    }
};

TEST_F(ContentNeeds, BecomePacksOnceTheCatalogueIsReady) {
    VirtualContentDependency need("Level");
    need.AddRequest({"MATCH_*", 0.6f});
    need.AddRequest({"MATCH_DATA", 1.7f});
    need.AddRequest({"NOTHING", 1, true});
    EXPECT_FALSE(need.AddRequest({"MATCH_DATA", 0}));
    // Before the manifest is loaded there is no result at all, rather than one in which everything
    // is missing.
    EXPECT_FALSE(need.TryResolve(catalog));

    Ship("MATCH_DATA");
    Load({"MATCH_DATA", "MATCH_MUSIC"});
    auto resolved = need.TryResolve(catalog).value();
    // MATCH_DATA is found by both requests and gets the higher priority, with 1.7 cut to 1, while
    // MATCH_MUSIC is found only by the wildcard and keeps 0.6. The refused request with 0 has
    // lowered nothing.
    EXPECT_EQ(resolved.Packs, (std::vector<PackDependency>{{Named("MATCH_DATA"), 1}, {Named("MATCH_MUSIC"), 0.6f}}));
    ASSERT_EQ(resolved.MissingContentInManifest.size(), 1u);

    EXPECT_TRUE(WaitUntil([&] { return packs.GetPack(Named("MATCH_DATA")) != nullptr; }));
    // NOTHING is in no manifest, and such a plain request doesn't hold up a need whose other packs
    // are installed. The need below still lacks MATCH_MUSIC, of which no copy ships.
    EXPECT_TRUE(availability.IsUsable(Need("Data", {"MATCH_DATA", "NOTHING"})));
    EXPECT_FALSE(availability.IsUsable(resolved));
    files.RequestDLCFileUninstall(Address("MATCH_DATA"));
    // The pack is gone at once, with no frame in between.
    EXPECT_FALSE(packs.GetPack(Named("MATCH_DATA")));
}

TEST_F(ContentNeeds, KeepSlotsFreeForWhatThePlayerWaitsFor) {
    Load({"A", "B", "C", "D", "E"});
    auto later = Need("Later", {"A", "B", "C"}), now = Need("Now", {"D", "E"});
    EXPECT_EQ(StateOf(later), AvailabilityState::NotRequested);
    priorities.SetDependencyPriority(later, QJPriorityUtils::Eventual);
    // Work that is only wanted eventually gets one slot, although three packs are asked for.
    EXPECT_EQ(Released(), (std::set<std::string>{"A"}));
    EXPECT_EQ(StateOf(later), AvailabilityState::Progressing);  // two of them wait for their turn
    // Covers all five files of the manifest, including D and E, which nobody has asked for yet.
    EXPECT_EQ(downloader.TryGetRemainingDownloadSize(), 500);
    priorities.SetDependencyPriority(now, QJPriorityUtils::Now);
    // The urgent packs start beside A, which keeps its slot.
    EXPECT_EQ(Released(), (std::set<std::string>{"A", "D", "E"}));

    priorities.RemoveDependency("Now");
    priorities.SetDependencyPriority(later, 0);
    // Removing a need or setting it to 0 doesn't take back what its packs were given: D remains at
    // 1 and A at 0.4.
    EXPECT_EQ(packPriorities.GetPackPriority(Named("D")), 1);
    EXPECT_EQ(packPriorities.GetPackPriority(Named("A")), 0.4f);
}

TEST_F(ContentNeeds, GiveTheSlotOfAFailedPackToTheNextAndTryItAgainWhenAsked) {
    Load({"A", "B", "C", "D", "E", "F"});
    auto need = Need("All", {"*"});
    processor.SetPriorityToImmediateForDependency(need);
    // Copies the error table into a local, because operator[] may add an empty entry when nothing
    // has failed yet.
    auto haveAllFailed = [&] {
        auto errors = availability.CreateAggregateAvailabilityStatus(need.Packs).GetErrorInformation();
        return errors[DLCFileError::DownloadFailure].size() == 6;
    };
    // Only four files are released at a time, so all six can fail only if a failed pack hands its
    // slot on.
    EXPECT_TRUE(WaitUntil(haveAllFailed));
    EXPECT_EQ(StateOf(need), AvailabilityState::NotProgressing);
    // Failed files still count as remaining: 6 times 100.
    EXPECT_EQ(downloader.TryGetRemainingDownloadSize(), 600);

    processor.ClearErrorsOnContentDependency(need);
    EXPECT_EQ(StateOf(need), AvailabilityState::GatheringInformation);  // a frame later the first may have failed again
    EXPECT_EQ(Released().size(), 4u);
    // Failing once more shows that clearing the errors led to real new attempts.
    EXPECT_TRUE(WaitUntil(haveAllFailed));
}

// The stubs give fixed selections, and the expected texts show the rules. Both oven options lead
// to the single request KITCHEN_RUSTIC_ASSETS, from the part before the first underscore, and the
// image path gives RECIPES_LASAGNE_ASSETS from its folder.
TEST(VirtualDependencyGenerators, TurnWhatIsShownIntoRequests) {
    struct Kitchen : IKitchenOptions {
        std::vector<std::string> SelectedOptions() const override { return {"Rustic_Oven", "Rustic_Oven_2"}; }
        std::vector<std::string> OptionsUnlockedWithin(int) const override { return {}; }
    } kitchen;
    struct Recipes : IRecipeImages {
        std::vector<std::string> ImagesOf(RecipeKind) const override { return {"Recipes/Lasagne/Dish"}; }
    } recipes;
    VirtualDependencyGenerators generators;
    // Flattens a need into one text in request order, with an exclamation mark after each
    // essential request.
    auto requestsOf = [](auto add) {
        VirtualContentDependency need("X");
        add(need);
        std::string requests;
        for (auto& request : need.Requests()) requests += request.Request + (request.IsEssential ? "! " : " ");
        return requests;
    };
    auto addRoot = [&](auto& need) { generators.AddRoot(need); };
    generators.kitchen = &kitchen;
    generators.recipes = &recipes;
    EXPECT_EQ(requestsOf(addRoot), "MATCH_LEVELS_* MATCH_DATA RECIPES_SHAREDASSETS_** ");
    EXPECT_EQ(requestsOf([&](auto& need) { generators.AddSelectedKitchen(need); }), "KITCHEN_RUSTIC_ASSETS ");
    EXPECT_EQ(requestsOf([&](auto& need) { generators.AddRecipes(need, {RecipeKind::DailyEvents}); }),
              "RECIPES_SHAREDASSETS_** RECIPES_DAILYEVENT_** RECIPES_LASAGNE_ASSETS ");
    // The name "summer" stands in both lists but is requested once and stays essential, while
    // "sand" comes from the second list alone and is not.
    EXPECT_EQ(requestsOf([&](auto& need) { generators.AddEvent(need, {"summer", ""}, {"summer", "sand"}); }),
              "EVENTS_SUMMER_ASSETS! EVENTS_SAND_ASSETS ");
}

// Or a sale would begin without its pictures in the moment before its download does.
TEST_F(ContentNeeds, AreUnderWayAsSoonAsTheyAreListedAndNamedOnceIfTheyAreNot) {
    OTAContentManager downloads;
    downloads.CompleteInitialisation(files);
    OTAFolders folders(downloads, "Sale", "sale item");
    // Asked for before any manifest is known, so it's too early to warn about a missing file.
    for (const char* file : {"sale-zip", "feast-zip"}) folders.Request(file, "Feast");
    EXPECT_EQ(warnings.size(), 0u);
    Task<> loading = files.LoadDLCManifest(
        {ManifestType::OTAContent, {{"sale-zip", "https://packs.test/sale.zip", "", 100, DLCFileType::Zip}}});
    // Checked before the loading task is awaited: the download must count as under way from the
    // moment its file is listed.
    EXPECT_TRUE(downloads.IsUnderWay("sale-zip"));
    Await(loading);
    // Another request gives the folders a further occasion to complain, yet the warning for
    // feast-zip must be there just once.
    downloads.RequestDownload({.name = "another"});
    EXPECT_EQ(std::ranges::count(warnings,
                                 "Could not find matching OTA file for sale item filename: feast-zip. Sale id: Feast"),
              1);
}

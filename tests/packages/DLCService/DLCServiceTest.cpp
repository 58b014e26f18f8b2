/*
 * Runs a DLCService against a local test server and temporary folders, and checks what ends up on
 * the disk and what the server was asked for. In the Downloads fixture, Serve puts a file on the
 * server and returns its manifest entry, Load hands such entries to the service with a priority,
 * and EndOf or WaitUntil runs frames until the wanted state is reached. Nothing moves unless
 * frames run. Restart makes a new service over the same folders, so what it knows afterwards comes
 * from the disk. The server's prepared answers and its list of calls are shared by all steps of a
 * test.
 */
#include "packages/DLCService/DLCService.h"

#include "packages/CommunicationServices/Http/HttpRequestBuilder.h"
#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/FileManagement/Cipher.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "packages/FileManagement/ZipArchive.h"
#include "server/NetworkTest.h"

namespace fs = std::filesystem;
using enum DLCFileState;

namespace {
std::string Md5Of(const std::string& bytes) {
    Md5 md5;
    md5.Add(bytes);
    return ToHex(md5.Finish());
}

// The service is declared last and is therefore destroyed first, before the connectivity service
// and the folders it was given. Of the folders, served belongs to the server, device to the player
// and shipped to the build.
struct Downloads : NetworkTest {
    TemporaryFolder served, device, shipped;
    UnencryptedFileSystem servedFiles{served.path}, disk{device.path}, shippedFiles{shipped.path};
    ConnectivityService connectivity{[this] { return reachability; }};
    NetworkReachability reachability = NetworkReachability::ReachableViaLocalAreaNetwork;
    std::optional<DLCService> service;

    Downloads() {
        // The provider needs the settings of a running server, and Restart needs the provider, so
        // this order is fixed.
        server.emplace("", served.path);
        provider.emplace(server->settings);
        secondsOfFrame = 0.1;
        Restart();
    }
    void Restart(bool useFileChecksum = false) {
        loop.Stop();  // as before the end of every game: files may be at work
        service.emplace(DLCService::Surroundings{.folder = device.path,
                                                 .requestProvider = &*provider,
                                                 .connectivityService = &connectivity,
                                                 .builtInFolder = shipped.path,
                                                 .useFileChecksum = useFileChecksum});
        service->SetDownloadRequestTimeoutInSeconds(0);  // the game's seconds pass faster than the server's
    }
    static std::string Address(const std::string& path) { return World::DownloadLink("/content/" + path); }

    // The server gets the file, and the manifest's line for it is returned.
    DLCFileManifest Serve(const std::string& path, const std::string& bytes) {
        EXPECT_TRUE(servedFiles.SaveFile(path, bytes));
        // The address doubles as the file's id in all calls to the service. The type follows the
        // ending alone: .zip is unpacked into a folder, anything else stays a single file.
        return {.assetId = path,
                .sourceURL = Address(path),
                .checksum = ToUpper(Md5Of(bytes)),
                .downloadSize = std::int64_t(bytes.size()),
                .type = path.ends_with(".zip") ? DLCFileType::Zip : DLCFileType::Asset};
    }
    void Load(const std::vector<DLCFileManifest>& files, float priority = 1) {
        // The priorities are set while the manifest is still loading, and only then is it awaited.
        // With priority 0 a file gets as far as ReadyToDownload and is not fetched.
        Task<> loading = service->LoadDLCManifest({ManifestType::OTAContent, files});
        for (auto& file : files) service->SetDLCFileDownloadPriority(file.sourceURL, priority);
        Await(loading);
    }
    bool WaitUntil(const std::function<bool()>& condition) {
        // The limit is an hour of the game's time, which at 0.1 seconds a frame is 36000 frames.
        // The condition is tested after a frame, so at least one runs even if it already holds.
        // Connectivity is updated first, so that the service sees a change in the same frame.
        for (double end = loop.realTime + 3600; loop.realTime < end;) {
            connectivity.HandleUpdate(0);
            service->HandleUpdate(0);
            Frame();
            if (condition()) return true;
        }
        return false;
    }
    DLCFileState StateOf(const DLCFileManifest& file) { return service->GetDLCFileState(file.sourceURL); }
    // "Installed", or how it failed
    std::string EndOf(const DLCFileManifest& file) {
        // The result of the wait is not needed: if time runs out without an error, the text is the
        // state reached, such as "Downloading", and the caller's comparison fails with it.
        WaitUntil([&] { return StateOf(file) == Installed || StateOf(file) == CriticalError; });
        auto error = service->GetDLCFileError(file.sourceURL);
        return error == DLCFileError::None ? fmt::format("{}", StateOf(file)) : fmt::format("{}", error);
    }
    std::string Read(const DLCFileManifest& file, const std::string& inside = "") {
        std::string path = service->GetDLCFileInstallationPath(file.sourceURL);
        // A file that can't be read gives "nothing", which shows up in the joined texts the tests
        // compare. For an archive, the path is its folder and inside names a file in it.
        return disk.LoadFile(inside.empty() ? path : path + "/" + inside).value_or("nothing");
    }
    std::set<std::string> OnDisk() {
        std::set<std::string> names;
        // Only the top level of OTA is listed, so a leftover .temp or .zip shows but the contents
        // of a pack don't. The folder must exist, as the iterator throws otherwise.
        for (auto& entry : fs::directory_iterator(device.path + "/OTA"))
            if (!entry.path().filename().string().starts_with('.')) names.insert(entry.path().filename());
        return names;
    }
};
const std::string levels = MakeZipArchive({{"levels/a.json", "A"}, {"b.json", "B"}});
}

TEST_F(Downloads, InstallFilesAndArchivesAndKeepThemOverARestart) {
    auto text = Serve("text.txt", "hello"), pack = Serve("pack.zip", levels), unwanted = Serve("later.txt", "x");
    std::vector<std::string> states;
    auto note = [&](const std::string& id, DLCFileState state, ManifestType) {
        if (id == pack.sourceURL) states.push_back(fmt::format("{}", state));
    };
    struct Listener : Tracked {
        std::function<void(const std::string&, DLCFileState, ManifestType)> note;
        void Hear(const std::string& id, DLCFileState state, ManifestType type) { note(id, state, type); }
    } listener;
    listener.note = note;
    service->OnDLCFileStateChange.Add(&listener, &Listener::Hear);
    Load({text, pack});
    // Listing the first two again must not start them anew, which the states noted below would
    // show. Their priority falls to 0 here, so the next line asks for them again.
    Load({text, pack, unwanted}, 0);  // nobody has asked for the last one
    for (auto& file : {text, pack}) service->SetDLCFileDownloadPriority(file.sourceURL, 1);
    EXPECT_EQ(EndOf(text) + EndOf(pack), "InstalledInstalled");
    EXPECT_EQ(Read(text) + Read(pack, "levels/a.json") + Read(pack, "b.json"), "helloAB");
    EXPECT_TRUE(WaitUntil([&] { return StateOf(unwanted) == ReadyToDownload; }));
    EXPECT_EQ(states, Split("Initialise ReadyToDownload Downloading ReadyToInstall Installing Installed", " "));
    EXPECT_EQ(OnDisk(), (std::set<std::string>{"pack", "text.txt"}));

    // Taking the calls empties the list, so the check below counts only what the restarted service
    // has asked for.
    server->TakeCalls();
    Restart();
    Load({text, pack});
    EXPECT_EQ(EndOf(text) + EndOf(pack) + Read(pack, "b.json"), "InstalledInstalledB");
    EXPECT_TRUE(server->TakeCalls().empty());
}

// Whatever a killed game has left, the next one ends with the whole pack.
TEST_F(Downloads, FinishWhatAKillHasInterrupted) {
    auto pack = Serve("pack.zip", levels);
    Load({pack});
    ASSERT_EQ(EndOf(pack), "Installed");
    // Taken from a real installation, as the cases below need a genuine list. A pack folder that
    // has it counts as complete; "unpacking" and "uninstalling" leave it out.
    const std::string list = *disk.LoadFile("OTA/pack/zip_manifest.data");
    struct Case {
        const char* moment;
        std::map<std::string, std::string> files;
        // Expected to be true just where no whole pack.zip is left: the first case has only a
        // partial .temp, and the last only a folder without its list.
        bool isFetched;
    } cases[] = {
        {"downloading", {{"pack.zip.temp", "PK"}}, true},
        {"downloaded", {{"pack.zip", levels}}, false},
        {"unpacking", {{"pack.zip", levels}, {"pack.temp/b.json", ""}}, false},
        {"unpacked", {{"pack.zip", levels}, {"pack.temp/b.json", "B"}, {"pack.temp/zip_manifest.data", list}}, false},
        {"installed",
         {{"pack.zip", levels}, {"pack/levels/a.json", "A"}, {"pack/b.json", "B"}, {"pack/zip_manifest.data", list}},
         false},
        {"uninstalling", {{"pack/levels/a.json", "A"}}, true},
    };
    for (auto& [moment, files, isFetched] : cases) {
        SCOPED_TRACE(moment);
        for (auto& name : OnDisk()) fs::remove_all(device.path + "/OTA/" + name);
        for (auto& [path, contents] : files) ASSERT_TRUE(disk.SaveFile("OTA/" + path, contents));
        server->TakeCalls();
        Restart();
        Load({pack});
        EXPECT_EQ(EndOf(pack), "Installed");
        EXPECT_EQ(Read(pack, "levels/a.json") + Read(pack, "b.json"), "AB");
        EXPECT_EQ(!server->TakeCalls().empty(), isFetched);
        // Archives and .temp leftovers must be gone too, not merely ignored.
        EXPECT_EQ(OnDisk(), std::set<std::string>{"pack"});
    }
}

TEST_F(Downloads, TryAgainAndEndAsAFailure) {
    auto good = Serve("good.txt", "good"), damaged = Serve("damaged.txt", "damaged"),
         broken = Serve("broken.zip", "no archive"), empty = Serve("empty.zip", MakeZipArchive({})),
         gone = Serve("gone.txt", "gone");
    damaged.checksum = Md5Of("something else");
    auto tooLarge = damaged;  // for the disk
    // The query makes this a file with an id of its own, though the server has the same bytes for
    // it.
    tooLarge.sourceURL += "?large";
    // 2^60 bytes, more than the disk has free, so the size in the manifest alone must end it as
    // DiskFull.
    tooLarge.downloadSize = std::int64_t(1) << 60;
    auto unanswered = Serve("unanswered.txt", "text");
    // Removed only after Serve has made its entry: the manifest lists a file the server doesn't
    // have.
    fs::remove(served.path + "/gone.txt");
    DLCFileManifest local = {.assetId = "local", .sourceURL = "file:///etc/hostname", .type = DLCFileType::Asset};
    // The first answer breaks off and the second is a redirect, yet the file must still arrive
    // whole.
    server->Add({.route = "GET /content/good.txt", .times = 1, .cut = true});
    server->Add({.route = "GET /content/good.txt",
                 .times = 1,
                 .status = 302,
                 .headers = {{"Location", "http://cdn.brevlin.test/content/good.txt"}}});
    // An answer without contents must not be installed as an empty file, though its status is one
    // of success.
    server->Add({.route = "GET /content/unanswered.txt", .times = 1, .status = 204});
    Load({good, damaged, tooLarge, broken, empty, gone, local, unanswered});
    EXPECT_EQ(EndOf(good) + Read(good), "Installedgood");
    EXPECT_EQ(EndOf(unanswered) + Read(unanswered), "Installedtext");
    for (auto& file : {damaged, gone, local}) EXPECT_EQ(EndOf(file), "DownloadFailure") << file.assetId;
    EXPECT_EQ(EndOf(tooLarge), "DiskFull");
    for (auto& file : {broken, empty}) EXPECT_EQ(EndOf(file), "InstallationFailure") << file.assetId;
    auto calls = server->TakeCalls();
    // Three requests are what a file gets by default before it fails; other tests prepare their
    // failures in threes for this reason.
    EXPECT_EQ(std::ranges::count(calls, "/content/gone.txt", &Call::Url), 3);

    ASSERT_TRUE(servedFiles.SaveFile("gone.txt", "back"));
    gone.checksum = "";
    // The reset also takes back the request: the priority falls to 0, so the file waits at
    // ReadyToDownload instead of failing again at once.
    service->ResetDLCFileErrorState(broken.sourceURL);
    EXPECT_EQ(service->GetDLCFileDownloadPriority(broken.sourceURL), 0);
    EXPECT_TRUE(WaitUntil([&] { return StateOf(broken) == ReadyToDownload; }));
    EXPECT_EQ(OnDisk(), (std::set<std::string>{"good.txt", "unanswered.txt"}));
}

TEST_F(Downloads, BreakOffWhatStallsButNotWhatIsSlow) {
    secondsOfFrame = 0.002;  // the game's seconds pass about as fast as the server's
    // 3000 bytes at 1500 a second take two seconds, twice the timeout set below. So the timeout
    // must count from the last bytes received and not from the start.
    auto slow = Serve("slow.txt", std::string(3000, 'x')), stalled = Serve("stalled.txt", "y");
    service->SetDownloadRequestTimeoutInSeconds(1);
    // Even 0 leaves a file one attempt, or the slow one could not be installed.
    service->SetMaxDownloadAttempts(0);
    server->Add({.route = "GET /content/slow", .bytesPerSecond = 1500});
    server->Add({.route = "GET /content/stalled", .seconds = 60});
    Load({slow, stalled});
    EXPECT_TRUE(WaitUntil([&] { return service->TryGetDownloadProgressForFile(slow.sourceURL).value_or(0) > 0.2f; }));
    EXPECT_EQ(EndOf(stalled), "DownloadFailure");
    EXPECT_EQ(EndOf(slow), "Installed");
    EXPECT_FALSE(service->TryGetDownloadProgressForFile(slow.sourceURL));
}

TEST_F(Downloads, StartAgainWhenTheConnectionIsBack) {
    auto file = Serve("file.txt", "text");
    // Enough to use up all three attempts, so the file stays failed until something starts it
    // again.
    server->Add({.times = 3, .gone = true});
    Load({file}, 0.5f);
    EXPECT_EQ(EndOf(file), "DownloadFailure");
    reachability = NetworkReachability::NotReachable;
    // The service must look while the network is away. If both changes fell between two updates,
    // it would see the same state twice and no return of the connection.
    connectivity.HandleUpdate(0);
    reachability = NetworkReachability::ReachableViaLocalAreaNetwork;
    EXPECT_TRUE(WaitUntil([&] { return StateOf(file) == Installed; }));
}

// The device has its network all the time, so no change of the connection tells that the servers are back.
TEST_F(Downloads, StartAgainSomeMinutesAfterTheHostHasRefusedThem) {
    auto file = Serve("file.txt", "text"), other = Serve("other.txt", "text");
    // Three failures for each of the two files.
    server->Add({.times = 6, .status = 503});
    Load({file, other}, 0.5f);
    EXPECT_EQ(EndOf(file) + EndOf(other), "DownloadFailureDownloadFailure");
    // A second per frame brings the next try, minutes away, within a few hundred frames.
    secondsOfFrame = 1;
    EXPECT_TRUE(WaitUntil([&] { return StateOf(file) == Installed && StateOf(other) == Installed; }));
    // Failing and starting again must leave the wish for the file as it was.
    EXPECT_EQ(service->GetDLCFileDownloadPriority(file.sourceURL), 0.5f);
}

TEST_F(Downloads, StartAgainWhenAServerAnswersAgain) {
    auto file = Serve("file.txt", "text");
    // A null response reports a request that got no answer, so that the 200 below comes as a
    // change for the better.
    connectivity.ProcessResponse(HttpRequestBuilder(), nullptr, 0);
    server->Add({.times = 3, .gone = true});
    Load({file});
    EXPECT_EQ(EndOf(file), "DownloadFailure");
    secondsOfFrame = 0.001;  // so that no time passes
    const HttpResponse answer{.ResultCode = 200, .NetworkSuccess = true};
    connectivity.ProcessResponse(HttpRequestBuilder(), &answer, 0);
    EXPECT_TRUE(WaitUntil([&] { return StateOf(file) == Installed; }));
}

TEST_F(Downloads, TakeTheBestFirstAndNoMoreThanTheirSlots) {
    std::vector<DLCFileManifest> files;
    for (int i = 0; i < 5; ++i) files.push_back(Serve(fmt::format("{}.txt", i), "x"));
    service->SetDownloadSlots(2);
    // The first two answers are slow enough for both downloads to be seen running at once.
    server->Add({.times = 2, .seconds = 0.2});
    Load(files, 0);
    // All five must be waiting before any is wanted, or the order of arrival would decide instead
    // of the priorities.
    EXPECT_TRUE(WaitUntil([&] { return service->GetAllDLCFileIds({.state = ReadyToDownload}).size() == 5; }));
    // Priorities are held between -1 and 1, so 7 counts as 1 and -3 as -1. Files 1 and 3 take the
    // two slots, 0 follows, and 2 and 4, at 0 and -1, are not fetched.
    const float priorities[] = {0.2f, 7, 0, 0.9f, -3};
    for (int i = 0; i < 5; ++i) service->SetDLCFileDownloadPriority(files[i].sourceURL, priorities[i]);
    EXPECT_EQ(service->GetDLCFileDownloadPriority(files[1].sourceURL), 1);
    EXPECT_EQ(service->GetDLCFileDownloadPriority(files[4].sourceURL), -1);
    std::size_t most = 0;
    EXPECT_TRUE(WaitUntil([&] {
        most = std::max(most, service->GetAllDLCFileIds({.state = Downloading}).size());
        return StateOf(files[0]) == Installed;
    }));
    EXPECT_EQ(most, 2u);
    std::vector<std::string> urls;
    // Cuts off "/content/", which has nine characters.
    for (auto& call : server->TakeCalls()) urls.push_back(call.Url.substr(9));
    // The first two are requested side by side and may reach the server in either order, so just
    // these are sorted; the third must be 0.txt.
    std::ranges::sort(urls.begin(), urls.begin() + 2);
    EXPECT_EQ(urls, (std::vector<std::string>{"1.txt", "3.txt", "0.txt"}));
}

TEST_F(Downloads, WaitForWhatIsWantedMoreIfTheLineHasFailedAndNotIfItIsRefused) {
    service->SetDownloadSlots(1);
    service->SetMaxDownloadAttempts(5);
    for (const bool isRefused : {true, false}) {
        SCOPED_TRACE(isRefused);
        // The names differ between the rounds, so nothing installed in the first can settle the
        // second.
        auto more = Serve(fmt::format("more{}.txt", isRefused), "x"),
             less = Serve(fmt::format("less{}.txt", isRefused), "x");
        // Five failures match the five attempts: in the first round a 404, in the second a
        // connection that breaks down.
        server->Add({.route = "GET /content/more", .times = 5, .status = isRefused ? 404 : 0, .gone = !isRefused});
        Load({more, less}, 0.5f);
        service->SetDLCFileDownloadPriority(more.sourceURL, 1);
        EXPECT_EQ(EndOf(less), "Installed");
        // A broken line keeps the only slot for the wanted file until its five attempts are spent,
        // so it has already failed when the other is installed. After a 404 the other one gets its
        // turn between the attempts.
        EXPECT_EQ(StateOf(more) == CriticalError, !isRefused);
        EXPECT_EQ(EndOf(more), "DownloadFailure");
    }
}

TEST_F(Downloads, GoWhenTheyAreNoLongerListed) {
    auto kept = Serve("kept.txt", "kept"), pack = Serve("pack.zip", levels), late = Serve("late.txt", "late");
    // Held back for a minute, so that this file is still downloading when the next manifest drops
    // it.
    server->Add({.route = "GET /content/late", .times = 99, .seconds = 60});
    Load({kept, pack, late});
    ASSERT_EQ(EndOf(kept) + EndOf(pack), "InstalledInstalled");
    // Nothing lists this file, so it must go, while the service's own manifest beside it must
    // stay.
    ASSERT_TRUE(disk.SaveFile("OTA/stranger.txt", "x"));
    ASSERT_TRUE(disk.SaveFile("OTA/OTAContentManifest.json", "x"));
    Load({kept});
    EXPECT_TRUE(WaitUntil([&] { return service->GetAllDLCFileIds().size() == 1; }));
    EXPECT_EQ(OnDisk(), (std::set<std::string>{"kept.txt", "OTAContentManifest.json"}));

    Load({kept, pack});
    ASSERT_EQ(EndOf(pack), "Installed");
    // Not awaited yet, so that the next manifest arrives while the pack is still on its way out.
    Task<> dropped = service->LoadDLCManifest({ManifestType::OTAContent, {kept}});
    Load({kept, pack});  // listed again before it has gone
    Await(dropped);
    // The removal is carried through although the pack is listed again, and the file then starts
    // over.
    EXPECT_TRUE(WaitUntil([&] { return StateOf(pack) == ReadyToDownload; }));
}

TEST_F(Downloads, StayWhenTwoManifestsComeAtOnce) {
    std::vector<DLCFileManifest> files;
    for (int i = 0; i < 40; ++i) {
        files.push_back(Serve(fmt::format("{}.txt", i), "text"));
        ASSERT_TRUE(shippedFiles.SaveFile(fmt::format("{}.txt", i), "text"));
    }
    // Begun but not awaited: the larger manifest overtakes it, and files missing from this one
    // must not be removed on its account. The first task must have ended, too, by the time the
    // second has.
    Task<> first = service->LoadDLCManifest({ManifestType::OTAContent, {files[0]}});
    Load(files);
    EXPECT_TRUE(first.IsEnded());
    for (auto& file : files) EXPECT_EQ(EndOf(file) + Read(file), "Installedtext");
}

TEST_F(Downloads, NeverTakeOneFileForAnother) {
    // Both addresses end in the same name and would claim the same folder, but b.json differs: "B"
    // in the first and "new" in the second.
    auto first = Serve("a/levels.zip", levels), second = Serve("b/levels.zip", MakeZipArchive({{"b.json", "new"}}));
    Load({first});
    ASSERT_EQ(EndOf(first), "Installed");
    Restart();
    Load({second});  // the same name under a new address
    EXPECT_EQ(EndOf(second) + Read(second, "b.json"), "Installednew");
    Load({first, second});
    EXPECT_EQ(EndOf(first) + Read(first, "b.json") + Read(second, "b.json"), "InstalledBnew");

    server->TakeCalls();
    Restart();
    // Listed the other way round this time, so which folder belongs to which address must come
    // from the disk and not from the order of the manifest.
    Load({second, first});
    EXPECT_EQ(EndOf(first) + Read(first, "b.json") + Read(second, "b.json"), "InstalledBnew");
    EXPECT_TRUE(server->TakeCalls().empty());
}

// An address is outside input, and decides where a file lies and what is deleted with it.
TEST_F(Downloads, StayInTheirFolderWhateverTheirAddress) {
    // Two files that must survive: one lies above the folder of the downloads, the other inside it
    // under a hidden name.
    ASSERT_TRUE(disk.SaveFile("save.ds", "the player's save"));
    ASSERT_TRUE(disk.SaveFile("OTA/.hidden", "x"));
    std::vector<DLCFileManifest> files;
    // Ten endings with two types each give 20 files. The type's number within the address keeps
    // the two of a pair apart.
    for (const char* end : {"/..", "/...", "/.", "/", "/.hidden", "/OTAContentManifest.json", "/a?b=../../c", "/%2e%2e",
                            "\\..\\x.", "/x.temp"})
        for (DLCFileType type : {DLCFileType::Asset, DLCFileType::Zip})
            files.push_back(
                {.assetId = end, .sourceURL = World::DownloadLink(fmt::format("/{}{}", int(type), end)), .type = type});
    // An archive can be installed under either type, so one answer does for all requests. The
    // entries have no checksum that could refuse it.
    server->Add({.times = 1000, .status = 200, .body = levels});
    Load(files);
    for (auto& file : files) {
        EXPECT_EQ(EndOf(file), "Installed") << file.sourceURL;
        fs::path path = service->GetDLCFileInstallationPath(file.sourceURL);
        // The parent must be OTA itself, so an address can neither climb out of it nor make a
        // subfolder.
        EXPECT_EQ(path.parent_path(), device.path + "/OTA") << file.sourceURL;
        // Uninstalling deletes what lies at the file's path, which is where a wrong path would do
        // its harm.
        service->RequestDLCFileUninstall(file.sourceURL);
    }
    EXPECT_TRUE(
        WaitUntil([&] { return service->GetAllDLCFileIds({.state = ReadyToDownload}).size() == files.size(); }));
    EXPECT_EQ(disk.LoadFile("save.ds"), "the player's save");
    EXPECT_EQ(disk.LoadFile("OTA/.hidden"), "x");
}

TEST_F(Downloads, UseTheCopyThatShipsUnlessItIsOfAnotherVersion) {
    auto same = Serve("same.zip", levels), newer = Serve("newer.txt", "newer");
    ASSERT_TRUE(shippedFiles.SaveFile("same.zip", levels));
    // "older" and "newer" are both five bytes long, so the size can't tell them apart and the
    // checksum must.
    ASSERT_TRUE(shippedFiles.SaveFile("newer.txt", "older"));
    Load({same, newer}, 0);
    EXPECT_EQ(EndOf(same) + Read(same, "b.json"), "InstalledB");
    EXPECT_TRUE(WaitUntil([&] { return StateOf(newer) == ReadyToDownload; }));

    Restart();
    // The shipped copy is found by the file's name alone, so it still serves after the address has
    // changed.
    auto moved = Serve("moved/same.zip", levels);  // to another address, while the first one still has its name here
    Load({moved}, 0);
    EXPECT_EQ(EndOf(moved) + Read(moved, "b.json"), "InstalledB");
    // Covers the whole test: at priority 0 the shipped copies are installed, and nothing is
    // fetched.
    EXPECT_TRUE(server->TakeCalls().empty());
}

TEST_F(Downloads, MissWhatSomebodyHasTakenFromTheDisk) {
    auto pack = Serve("pack.zip", levels);
    Load({pack});
    ASSERT_EQ(EndOf(pack), "Installed");
    fs::remove(device.path + "/OTA/pack/b.json");
    Restart(/*useFileChecksum=*/true);
    Load({pack});
    EXPECT_EQ(EndOf(pack) + Read(pack, "b.json"), "InstalledB");

    ASSERT_TRUE(disk.SaveFile("OTA/pack/b.json", "changed"));
    // The run without checksums comes first, as it leaves the changed file in place. The run with
    // them refuses the pack and deletes it.
    for (bool useChecksum : {false, true}) {
        Restart(useChecksum);
        Load({pack});
        EXPECT_EQ(EndOf(pack), useChecksum ? "VerificationFailure" : "Installed");
    }
    service->ResetDLCFileErrorState(pack.sourceURL);  // while it is still being deleted
    EXPECT_TRUE(WaitUntil([&] { return StateOf(pack) == ReadyToDownload; }));
    EXPECT_TRUE(OnDisk().empty());
}

TEST_F(Downloads, AreNoWebPagesThatComeInTheirPlace) {
    // The line break in front must not hide the page from the check.
    auto file = Serve("file.txt", "\n<!DOCTYPE html>");
    // Without a checksum, only the contents can give the page away.
    file.checksum = "";
    Load({file});
    EXPECT_EQ(EndOf(file), "DownloadFailure");
    // Only the server's copy changes. The entry still says 16 bytes, and the 4 that come are
    // installed all the same.
    Serve("file.txt", "text");
    ASSERT_TRUE(disk.SaveFile("OTA/file.txt", "<html>"));  // which an older version has left there
    Restart();
    Load({file});
    EXPECT_EQ(EndOf(file) + Read(file), "Installedtext");
}

TEST_F(Downloads, ReplaceWhateverLiesInTheirPlace) {
    auto text = Serve("text.txt", "hello"), pack = Serve("pack.zip", levels);
    Load({text, pack});
    ASSERT_EQ(EndOf(text) + EndOf(pack), "InstalledInstalled");
    fs::remove_all(device.path + "/OTA");
    // Now the folder itself is blocked: a file has its name and must give way.
    ASSERT_TRUE(disk.SaveFile("OTA", "a file in the place of the folder"));
    Restart();
    Load({text, pack});
    ASSERT_EQ(EndOf(text) + EndOf(pack), "InstalledInstalled");
    for (auto& name : OnDisk()) fs::remove_all(device.path + "/OTA/" + name);
    // Each name is taken by the wrong kind: folders where the text and the archives go, files
    // where the pack and its .temp folder go.
    for (const char* path : {"text.txt/a", "text.txt.temp/a", "pack", "pack.zip/a", "pack.zip.temp/a", "pack.temp"})
        ASSERT_TRUE(disk.SaveFile(std::string("OTA/") + path, "x"));
    Restart();
    Load({text, pack});
    EXPECT_EQ(EndOf(text) + Read(text) + EndOf(pack) + Read(pack, "b.json"), "InstalledhelloInstalledB");
    EXPECT_EQ(OnDisk(), (std::set<std::string>{"pack", "text.txt"}));
}

TEST_F(Downloads, FailWhereTheDiskRefusesThemUntilItTakesThem) {
    auto copied = Serve("copied.txt", "x"), fetched = Serve("fetched.zip", levels);
    ASSERT_TRUE(shippedFiles.SaveFile("copied.txt", "x"));
    // A link that points to itself: opening anything below it fails, whatever rights the process
    // has.
    fs::create_symlink("OTA", device.path + "/OTA");
    service->SetMaxDownloadAttempts(1);
    Load({copied, fetched});
    EXPECT_EQ(EndOf(copied) + " " + EndOf(fetched), "InstallationFailure InstallationFailure");

    // Removes the link itself, after which the folder can be made.
    fs::remove(device.path + "/OTA");
    secondsOfFrame = 1;
    EXPECT_TRUE(WaitUntil([&] { return StateOf(copied) == Installed && StateOf(fetched) == Installed; }));
}

TEST(DLCFileFlags, AreCalledAsTheServerKnowsThem) {
    using namespace DLCFileFlags;
    auto list = [](const std::vector<std::string>& texts) { return fmt::format("{}", fmt::join(texts, " ")); };
    // The names come in the order of the flags and not of the operands.
    EXPECT_EQ(list(LanguageFlagsToStrings(DLCLanguage::ChineseTraditional | DLCLanguage::French)), "fr zh_Hant");
    EXPECT_EQ(list(LanguageFlagsToStrings(DLCLanguage::All)), "any");
    // A bit without a name is left out instead of failing.
    EXPECT_EQ(list(PlatformFlagsToStrings(DLCPlatform(32) | DLCPlatform::Android)), "android");
    EXPECT_EQ(list(QualityLevelFlagsToStrings(DLCQualityLevel::None)), "");
}

// Figures of the downloads: an archive from loopback to installed, and a frame in which nothing is to be done.
#include "packages/DLCService/DLCService.h"
#include "packages/FileManagement/FileSystem.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "packages/FileManagement/ZipArchive.h"
#include "server/TestServer.h"

#include <csignal>
#include <fstream>
#include <random>

#include <benchmark/benchmark.h>
#include <sys/prctl.h>
#include <unistd.h>

namespace fs = std::filesystem;

// Counts the processor time of the calling thread only, so neither sleeping nor the work of other
// threads enters the length of a frame.
static double ThreadMilliseconds() {  // others may be using the machine
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) * 1e-6;
}

static double MegabytesInUse() {
    std::ifstream file("/proc/self/statm");
    double whole = 0, resident = 0;
    // The second number is the resident memory in pages. Taken as 4096 bytes each, 256 of them
    // make one megabyte.
    file >> whole >> resident;
    return resident * 4096 / (1 << 20);
}

// Pictures, say: they don't shrink.
static std::string LargeArchive() {
    // The fixed seed gives the same archive in every run, so that figures can be compared.
    std::minstd_rand random(1);
    std::map<std::string, std::string> files;
    for (int i = 0; i < 200; ++i) {
        std::string& bytes = files[fmt::format("pictures/{}.png", i)];
        // Each file has 102400 bytes, four at a time, of which three are random; 200 files come to
        // about 20 megabytes.
        for (int j = 0; j < 100 << 10; j += 4)
            bytes.append({char(random()), char(random() >> 8), char(random() >> 16), 7});
    }
    return MakeZipArchive(files);
}

// In a process of its own, as its memory is not the game's.
static NetworkSettings StartServer(const std::string& packs) {
    // The child sends its settings through the pipe as one line of JSON, and the parent reads up
    // to the line break. So the parent goes on only when the server has been set up.
    int report[2];
    if (pipe(report) != 0) throw std::runtime_error("no pipe");
    // A fork takes along only the calling thread, so this must come before the parent starts a
    // loop or a provider.
    if (fork() == 0) {
        // The child waits in pause and would outlive the benchmark; this ends it together with its
        // parent.
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        GameServer server({.packs = packs});
        std::string settings = PrintJson(ToJson(server.settings)) + "\n";
        (void)!write(report[1], settings.data(), settings.size());
        pause();
    }
    std::string text;
    for (char c; read(report[0], &c, 1) == 1 && c != '\n';) text += c;
    NetworkSettings settings;
    FromJson(ParseJson(text), settings);
    return settings;
}

static void AnArchiveOf20Megabytes(benchmark::State& state) {
    TemporaryFolder served;
    // The process id keeps two runs at the same time out of each other's folder.
    fs::path device = fs::temp_directory_path() / fmt::format("brevlin-downloads-{}", getpid());  // on a real disk
    std::string path = served.path + "/large.zip";
    std::ofstream(path, std::ios::binary) << LargeArchive();
    std::string checksum = UnencryptedFileSystem("/").CalculateFileChecksum(path).value();
    NetworkSettings settings = StartServer(served.path);
    double longestFrame = 0, memory = 0;
    for (auto _ : state) {
        // Every round begins without files, or the service would find the pack already installed.
        // The clock starts later, so the deletion isn't measured.
        fs::remove_all(device);
        MainLoop loop;
        KavonHttpRequestProvider provider(settings);
        DLCService service({.folder = device, .requestProvider = &provider});
        std::string id = World::DownloadLink("/packs/large.zip");
        double before = MegabytesInUse();
        auto start = std::chrono::steady_clock::now();
        (void)service.LoadDLCManifest(
            {ManifestType::GameContent, {{"large", id, checksum, 20 << 20, DLCFileType::Zip}}});
        service.SetDLCFileDownloadPriority(id, 1);
        while (service.GetDLCFileState(id) != DLCFileState::Installed) {
            // Only the work of the service and the loop lies between the two readings; the sleep
            // below falls outside.
            double begin = ThreadMilliseconds();
            service.HandleUpdate(0);
            loop.Update(0.016), loop.EndFrame();
            longestFrame = std::max(longestFrame, ThreadMilliseconds() - begin);
            memory = std::max(memory, MegabytesInUse() - before);
            // Leaves the other threads time to work. The measured total can therefore include up
            // to one such pause after the pack is ready.
            std::this_thread::sleep_for(4ms);
        }
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
        // The service and the provider are destroyed before the loop, so work that still refers to
        // them must have ended by then.
        loop.Stop();
    }
    fs::remove_all(device);
    state.counters["longest frame, ms"] = longestFrame;
    state.counters["memory, MB"] = memory;
}
BENCHMARK(AnArchiveOf20Megabytes)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(5);

static void AnIdleFrameWith500Files(benchmark::State& state) {
    TemporaryFolder device;
    MainLoop loop;
    KavonHttpRequestProvider provider({.offline = true});
    DLCService service({.folder = device.path, .requestProvider = &provider});
    DLCManifest manifest;
    for (int i = 0; i < 500; ++i)
        manifest.files.push_back({.sourceURL = fmt::format("https://cdn.brevlin.test/{}.zip", i)});
    (void)service.LoadDLCManifest(manifest);
    while (service.GetAllDLCFileIds({.state = DLCFileState::ReadyToDownload}).size() < 500) loop.Update(0);
    // By now all 500 are waiting at ReadyToDownload, and as no priority was set, the update finds
    // nothing to start.
    for (auto _ : state) service.HandleUpdate(0);
    loop.Stop();
}
BENCHMARK(AnIdleFrameWith500Files)->Unit(benchmark::kMicrosecond);

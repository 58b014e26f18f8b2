#include "packages/FileManagement/FileSystem.h"
#include "packages/FileManagement/TemporaryFolder.h"
#include "server/NetworkTest.h"

#include <csignal>
#include <fcntl.h>

namespace {
struct ServerProgram : NetworkTest {
    TemporaryFolder folder;
    UnencryptedFileSystem files{folder.path};

    std::string Command(const std::string& arguments) {
        std::string program = std::filesystem::read_symlink("/proc/self/exe").replace_filename("server");
        return fmt::format("BREVLIN_SERVER_FOLDER={0}/server BREVLIN_SERVER_CONTENT={0}/content exec '{1}' {2} 2>&1",
                           folder.path, program, arguments);
    }
    std::string Output(const std::string& arguments) {
        // Reading goes on to the end of the pipe, so this returns once every process that holds
        // the writing end has closed it.
        std::unique_ptr<FILE, int (*)(FILE*)> output(popen(Command(arguments).c_str(), "r"), &pclose);
        std::string text;
        for (int c; (c = std::fgetc(output.get())) != EOF;) text += char(c);
        return text;
    }

    // A shell in the game's place.  It tells what it was handed, and stays until it is killed or the test is over.
    struct StandIn {
        std::unique_ptr<FILE, int (*)(FILE*)> input;
        std::string report;
    };
    StandIn StartGame(const std::string& name) {
        // The single quotes that Command's shell sees leave $$ and the variables to the inner
        // shell, so the script itself must hold no single quote.
        std::string script =
            fmt::format(R"(echo "$$ $BREVLIN_HOSTS $BREVLIN_CA_FILE" > {}; read line)", files.GetPath(name));
        return {{popen(Command("run sh -c '" + script + "'").c_str(), "we"), &pclose}, name};
    }
    // The shell creates the report before it fills it, so the newline at its end is the sign that
    // the line is whole.
    int UseServerOf(const StandIn& game) {  // returns the game's process
        while (!files.LoadFile(game.report).value_or("").ends_with('\n')) Frame();
        std::vector<std::string> words = Split(Trimmed(*files.LoadFile(game.report)), " ");
        NetworkSettings settings{.caFile = words.at(2)};
        FromJson(ParseJson(words.at(1)), settings.hosts);
        provider.emplace(settings);
        return std::stoi(words[0]);
    }
    int StatusOfTime() { return Await(provider->SendRequest({.Url = World::Link("/time/now/utc")})).ResultCode; }

    int ServerProcess() {  // 0: none
        // F_GETLK takes no lock: it names the holder of one that would conflict on the first byte,
        // or gives F_UNLCK. Without the file, fcntl fails on -1 and the result is 0.
        struct flock lock = {.l_type = F_WRLCK, .l_len = 1};
        int file = open(files.GetPath("server/locks").c_str(), O_RDWR | O_CLOEXEC);
        bool isHeld = fcntl(file, F_GETLK, &lock) == 0 && lock.l_type != F_UNLCK;
        close(file);
        return isHeld ? lock.l_pid : 0;
    }
};
}

TEST_F(ServerProgram, IsSharedByItsGamesAndEndsAfterTheLastOne) {
    StandIn first = StartGame("first"), second = StartGame("second");
    int firstGame = UseServerOf(first), theServer = ServerProcess();
    EXPECT_EQ(Output(R"(trouble '{"route": "GET /time", "times": 9, "status": 503}')"), "");
    EXPECT_EQ(StatusOfTime(), 503);
    int secondGame = UseServerOf(second);
    EXPECT_EQ(StatusOfTime(), 503);
    EXPECT_EQ(Output("calm"), "");
    EXPECT_EQ(ServerProcess(), theServer);

    kill(firstGame, SIGKILL);
    // Closing the pipe also waits for the command that ran the killed game.
    first.input.reset();
    ASSERT_TRUE(files.SaveFile("content/broken.json", "{"));  // other content: the next game replaces the server
    EXPECT_TRUE(Output("run true").contains("content/broken.json: parse error at line 1"));
    EXPECT_NE(ServerProcess(), theServer);
    std::this_thread::sleep_for(1500ms);  // long enough for a server that knew of no game to end
    EXPECT_EQ(StatusOfTime(), 200);       // as the second game reaches it

    kill(secondGame, SIGKILL);
    while (ServerProcess()) Frame();
    EXPECT_TRUE(Output("calm").starts_with("No local game server is running"));
}

TEST_F(ServerProgram, IsReplacedWhenWhatItHandsToGamesIsDamaged) {
    StandIn first = StartGame("first");
    UseServerOf(first);
    for (std::string file : {"authority.pem", "running.json"}) {
        std::string text = *files.LoadFile("server/" + file);
        // One expression damages either file: PEM text has no header without BEGIN, and an address
        // moves to 127.0.0.2.
        ASSERT_TRUE(
            files.SaveFile("server/" + file, Replaced(Replaced(text, "127.0.0.1:", "127.0.0.2:"), "BEGIN", "")));
        StandIn next = StartGame("after-" + file);
        UseServerOf(next);
        EXPECT_EQ(StatusOfTime(), 200) << file;
    }
}

TEST_F(ServerProgram, SaysWhyItCannotStartAndRunsTheGameOffline) {
    const std::string damaged(2000, 'x');
    ASSERT_TRUE(files.SaveFile("server/world.sqlite", damaged));
    std::vector<std::string> lines = Split(Output("run sh -c 'echo $BREVLIN_OFFLINE'"), "\n");
    // The third is the empty text after the last newline.
    ASSERT_EQ(lines.size(), 3u);
    EXPECT_TRUE(lines[0].contains("world.sqlite: file is not a database")) << lines[0];
    EXPECT_EQ(lines[1], "true");
    EXPECT_EQ(files.LoadFile("server/world.sqlite"), damaged);
}

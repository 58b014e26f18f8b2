/*
 * Checks how records reach the disk and come back, in a temporary folder shared by a plain and an
 * encrypted file system. Save and Load each build their own manager, so a number that Load returns
 * has come from a file and not from memory. In between, the tests damage, enlarge or replace files
 * or change the key, then compare the loaded number and the file names. The last test kills a
 * child process in the middle of saving.
 */
#include "packages/Datastores/DataStoreManager.h"

#include "packages/CoreDebugLayer/ConfigurationBuilder.h"
#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/FileManagement/TemporaryFolder.h"

#include <gtest/gtest.h>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <thread>

namespace {
// Saved encrypted, since nothing here turns that off as PlainAccount does. The order of the calls
// in Describe is also the order of the JSON members and log lines that the tests expect.
struct Account : DataStoreBase {
    static constexpr auto fullName = "Vantrel.Test.Account+Data";
    std::string name = "nobody", token;
    int number = 0;
    void Describe(Fields& fields) override {
        fields("name", name);
        fields("token", token).Secret();
        fields("number", number);
    }
};
struct PlainAccount : Account {
    static constexpr auto fullName = "Vantrel.Test.PlainAccount";
    static constexpr bool isEncrypted = false;
};

struct DataStores : testing::Test {
    TemporaryFolder folder;
    UnencryptedFileSystem plain{folder.path};
    EncryptedFileSystem encrypted{folder.path, "phrase"};
    DataStoreManager Manager() { return {plain, encrypted}; }

    // Registers before it changes the number, so an existing record is read first. Tests look at
    // the file right after this returns and rely on the write being done once the manager is gone.
    template<class T> void Save(int number) {
        DataStoreManager stores(plain, encrypted);
        auto account = stores.RegisterDeviceStorage<T>();
        account->number = number;
        stores.Commit(account);
    }
    // Gives 0, the default, when no record can be read. It may also change the folder: registering
    // takes over staging files and sets damaged ones aside.
    template<class T> int Load() {
        DataStoreManager stores(plain, encrypted);
        return stores.RegisterDeviceStorage<T>()->number;
    }
    std::string Files() {
        std::vector<std::string> names;
        for (auto& file : plain.GetFilesInDirectory("Datastores").value_or(std::vector<std::string>()))
            names.push_back(FileSystem::GetFileNameFromPath(file));
        std::ranges::sort(names);
        return fmt::format("{}", fmt::join(names, " "));
    }
};
}

TEST_F(DataStores, KeepARecordAClass) {
    Save<Account>(1);
    Save<PlainAccount>(2);
    EXPECT_EQ(Files(), "Vantrel.Test.Account+Data.ds Vantrel.Test.PlainAccount.ds");
    EXPECT_EQ(plain.LoadFile("Datastores/Vantrel.Test.PlainAccount.ds"), R"({"name":"nobody","token":"","number":2})");
    EXPECT_EQ(encrypted.LoadFile("Datastores/Vantrel.Test.Account+Data.ds"),
              R"({"name":"nobody","token":"","number":1})");

    DataStoreManager stores(plain, encrypted);
    EXPECT_THROW(stores.Get<Account>(), NullReference);
    auto account = stores.RegisterDeviceStorage<Account>();
    EXPECT_EQ(account->number, 1);
    account->number = 5;
    auto again = stores.RegisterDeviceStorage<Account>();  // from its file
    EXPECT_EQ(again->number, 1);
    stores.Commit(account);  // outdated: refused
    stores.Finish();
    EXPECT_EQ(Load<Account>(), 1);

    ASSERT_TRUE(encrypted.SaveFile("Datastores/Vantrel.Test.PlainAccount.ds", R"({"number":7})"));
    EXPECT_EQ(Load<PlainAccount>(), 7);  // an earlier release has encrypted that class
}

TEST_F(DataStores, TakeOverWhatACutOffSaveLeft) {
    const std::string path = "Datastores/Vantrel.Test.PlainAccount";
    Save<PlainAccount>(1);
    // A staging file that can be parsed replaces the record: 2 takes the place of 1. Its text
    // moves over unchanged, without the name and token that a fresh save would have written.
    ASSERT_TRUE(plain.SaveFile(path + ".staging.ds", R"({"number":2})"));  // whole
    EXPECT_EQ(Load<PlainAccount>(), 2);
    EXPECT_EQ(plain.LoadFile(path + ".ds"), R"({"number":2})");
    ASSERT_TRUE(plain.SaveFile(path + ".staging.ds", R"({"numb)"));
    EXPECT_EQ(Load<PlainAccount>(), 2);
    EXPECT_EQ(Files(), "Vantrel.Test.PlainAccount.ds");
}

TEST_F(DataStores, SetAsideEachDamagedFile) {
    const std::string path = "Datastores/Vantrel.Test.PlainAccount";
    // Cut off, empty, of the wrong kind, and with a member of the wrong type. Each pass adds one
    // more copy, numbered from the second on.
    const std::pair<std::string, std::string> damaged[] = {{".unreadable.ds", "{\"number\":"},
                                                           {".unreadable-2.ds", ""},
                                                           {".unreadable-3.ds", "[]"},
                                                           {".unreadable-4.ds", "{\"number\":\"many\"}"}};
    for (auto& [end, contents] : damaged) {
        ASSERT_TRUE(plain.SaveFile(path + ".ds", contents));
        EXPECT_EQ(Load<PlainAccount>(), 0) << end;
        Save<PlainAccount>(3);
        EXPECT_EQ(Load<PlainAccount>(), 3);
    }
    for (auto& [end, contents] : damaged) EXPECT_EQ(plain.LoadFile(path + end), contents);

    DataStoreManager stores(plain, encrypted);
    stores.RegisterDeviceStorage<PlainAccount>();
    stores.Delete<PlainAccount>();
    EXPECT_EQ(Files(), "");
}

TEST_F(DataStores, OutliveAStartWithTheWrongKey) {
    Save<Account>(1);
    // The first pass only reads with the wrong key, the second also saves 2 with it. After both,
    // the right key must still find its 1, so the record of one key may not overwrite that of
    // another.
    for (bool saves : {false, true}) {
        encrypted = {folder.path, "wrong"};
        EXPECT_EQ(Load<Account>(), 0);
        if (saves) Save<Account>(2);
        encrypted = {folder.path, "phrase"};
        EXPECT_EQ(Load<Account>(), 1);
    }
    encrypted = {folder.path, "wrong"};
    EXPECT_EQ(Load<Account>(), 2);

    DataStoreManager stores(plain, encrypted);
    stores.RegisterDeviceStorage<Account>();
    // Removes what belongs to the current key, the wrong one; the record under the other key
    // stays.
    stores.Delete<Account>();
    EXPECT_EQ(Load<Account>(), 0);
    encrypted = {folder.path, "phrase"};
    EXPECT_EQ(Load<Account>(), 1);
}

TEST_F(DataStores, LeaveAloneWhatTheDeviceWillNotGive) {
    Save<PlainAccount>(1);
    std::string file = plain.GetPath("Datastores/Vantrel.Test.PlainAccount.ds");
    std::uintmax_t size = std::filesystem::file_size(file);
    // Growing appends zeros, so cutting the file back to its former size restores the record byte
    // for byte. Until then it can't be read, and must be neither overwritten nor set aside.
    std::filesystem::resize_file(file, 2ULL << 30);  // too large to read: an error that stops root as well
    Save<PlainAccount>(2);
    EXPECT_EQ(Files(), "Vantrel.Test.PlainAccount.ds");
    std::filesystem::resize_file(file, size);
    EXPECT_EQ(Load<PlainAccount>(), 1);
}

TEST_F(DataStores, KeepTheHistoryOfAPlayersRecord) {
    // Several numbers in one call are set in memory before a single commit, so {1, 2} makes one
    // patch, to 2. Without a change nothing is written.
    auto commit = [&](std::vector<int> numbers) {
        DataStoreManager stores(plain, encrypted);
        auto account = stores.RegisterPlayerStorage<PlainAccount>();
        for (int number : numbers) account->number = number;
        stores.Commit(account);
        return account->name;
    };
    commit({});
    EXPECT_EQ(Files(), "");
    commit({1, 2});
    commit({3});
    commit({3});  // nothing new
    EXPECT_EQ(Files(), "Vantrel.Test.PlainAccount-latest.ds Vantrel.Test.PlainAccount-patches.ds");
    auto patches = ParseJson(*plain.LoadFile("Datastores/Vantrel.Test.PlainAccount-patches.ds"));
    ASSERT_EQ(patches.size(), 2u);
    EXPECT_EQ(patches[0]["Patches"], (Json{{"number", 2}}));
    EXPECT_EQ(patches[1]["Patches"], (Json{{"number", 3}}));
    EXPECT_GE(DateTime::FromText(patches[1]["PatchTime"]), DateTime::FromText(patches[0]["PatchTime"]));
}

TEST_F(DataStores, KeepAPlayersRecordAndItsHistoryThroughAWrongKeyAndADeviceError) {
    // Returns one more than what was loaded and so tells what was found: 2 means that the stored 1
    // was read, 1 that counting began anew.
    auto addOne = [&] {
        DataStoreManager stores(plain, encrypted);
        auto account = stores.RegisterPlayerStorage<Account>();
        ++account->number;
        stores.Commit(account);
        return account->number;
    };
    const std::string path = "Datastores/Vantrel.Test.Account+Data", latest = plain.GetPath(path + "-latest.ds");
    addOne();
    encrypted = {folder.path, "wrong"};
    addOne();
    encrypted = {folder.path, "phrase"};
    EXPECT_EQ(addOne(), 2);
    EXPECT_EQ(ParseJson(*encrypted.LoadFile(path + "-patches.ds")).size(), 2u);

    std::filesystem::remove_all(plain.GetPath("Datastores"));
    ASSERT_TRUE(plain.CreateDirectory("Datastores"));
    // A link to itself fails to open with an error other than "not found", so the manager must not
    // take the record for a new one and write over it.
    std::filesystem::create_symlink(latest, latest);  // neither listed nor readable
    addOne();
    EXPECT_TRUE(std::filesystem::is_symlink(latest));
    EXPECT_EQ(Files(), "");
}

TEST_F(DataStores, LeaveNothingWhenDeleted) {
    Save<Account>(1);
    DataStoreManager stores(plain, encrypted);
    auto account = stores.RegisterDeviceStorage<Account>();
    stores.Commit(account);
    // Stands for what a cut-off save leaves. If Delete left it there, the next registration would
    // take it over and bring the record back.
    ASSERT_TRUE(plain.CopyFileAndOverwrite("Datastores/Vantrel.Test.Account+Data.ds",
                                           "Datastores/Vantrel.Test.Account+Data.staging.ds"));
    stores.Delete<Account>();
    EXPECT_FALSE(account);
    EXPECT_FALSE(stores.Exists<Account>());
    EXPECT_EQ(Files(), "");
    EXPECT_EQ(stores.RegisterDeviceStorage<Account>()->number, 0);
}

TEST_F(DataStores, LogChangesWithoutSecrets) {
    std::string log;
    auto before = SetLogSink([&](LogLevel, const std::string& line) { log += line + "\n"; });
    DebugManager::Initialise(ConfigurationBuilder().AddAppender("a", {}).AttachAppenderToRoot("a").BuildXml());
    {
        DataStoreManager stores(plain, encrypted);
        auto account = stores.RegisterDeviceStorage<Account>();
        account->number = 7;
        account->token = "hidden";
        stores.Commit(account);
    }
    DebugManager::Initialise(ConfigurationBuilder().BuildXml());
    SetLogSink(before);
    // In the order of Describe, although the number was set first. The type appears as Data, the
    // part of fullName after the plus sign, and the unchanged name gives no line.
    EXPECT_EQ(log, "Property token changed from \"***\" to \"***\" on type Data which is Device storage.\n"
                   "Property number changed from \"0\" to \"7\" on type Data which is Device storage.\n");
}

// A child saves without end and is killed at some moment.  What it has finished must be there, and never half a record.
TEST_F(DataStores, SurviveBeingKilledWhileSaving) {
    // begun goes up before a save and finished after it, so at any moment the stored number lies
    // between the two.
    struct Progress {
        std::atomic<int> begun, finished;
    };
    auto* progress = static_cast<Progress*>(
        mmap(nullptr, sizeof(Progress), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    // Both length and letter depend on the number: 8 gives 5500 times 'i'. A mixture of two saves
    // would not match.
    auto textOf = [](int number) { return std::string(5000 + number % 7 * 500, char('a' + number % 26)); };
    auto saveForEver = [&] {
        prctl(PR_SET_PDEATHSIG, SIGKILL);  // no longer than this test
        DataStoreManager stores(plain, encrypted);
        std::vector<Ref<Account>> accounts = {stores.RegisterDeviceStorage<Account>(),
                                              stores.RegisterDeviceStorage<PlainAccount>()};
        while (true) {
            int number = ++progress->begun;
            for (auto account : accounts) account->number = number, account->name = textOf(number);
            stores.Commit<Account>();
            stores.Commit<PlainAccount>();
            stores.Finish();
            progress->finished = number;
        }
    };
    Save<Account>(0);  // the cipher library starts slowly: here, rather than in every child
    for (int round = 0; round < 100; ++round) {
        // With before at 10, even rounds wait for begun to reach 11 and odd ones for 12, by which
        // time one save is finished.
        int before = progress->begun;
        pid_t child = fork();
        if (child == 0) saveForEver();
        // A failed fork gives -1, and kill(-1, SIGKILL) would hit every process this user may
        // signal.
        ASSERT_GT(child, 0);
        while (progress->begun <= before + round % 2) std::this_thread::sleep_for(100us);
        // Spreads the kill over 0 to 2999 microseconds: round 1 waits 1919, round 2 waits 838.
        std::this_thread::sleep_for(std::chrono::microseconds(round * 7919 % 3000));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);

        plain.DeleteTemporaryFiles();
        DataStoreManager stores(plain, encrypted);
        for (Ref<Account> account :
             {stores.RegisterDeviceStorage<Account>(), Ref<Account>(stores.RegisterDeviceStorage<PlainAccount>())}) {
            // A kill between the two commits can leave one record a number ahead of the other;
            // both still lie between finished and begun.
            ASSERT_GE(account->number, progress->finished);
            ASSERT_LE(account->number, progress->begun);
            if (account->number) ASSERT_EQ(account->name, textOf(account->number));
        }
    }
    munmap(progress, sizeof(Progress));
}

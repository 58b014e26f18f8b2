/*
 * Checks how the service chooses between the settings shipped with the game and the blocks served
 * to it, and how broken ones are passed over and logged. PricesService wraps it all for one small
 * model: it catches the log, loads a shipped block, and lets a test serve others and refresh. The
 * tests then compare the cost, the moves and the source of the model in use. The last test tries
 * CheckSettings, which complains about data that the game would silently ignore.
 */
#include "packages/RemoteSettingsService/RemoteSettingsService.h"

#include "ServedSettings.h"
#include "packages/CoreDebugLayer/ConfigurationBuilder.h"
#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/RemoteSettingsService/SettingsCheck.h"

#include <gtest/gtest.h>

namespace {
// The stamp is a parameter so that the same model can be tried under each rule for priorities.
template<SettingsStamp Stamp> struct Prices : GameSettingsDataModel {
    static constexpr auto key = "prices.v2";
    static constexpr SettingsStamp stamp = Stamp;
    int cost = 1, moves = 1;
    std::string password;

    void Describe(Fields& fields) override {
        fields("cost", cost);
        fields("moves", moves);
        fields("password", password);
    }
    // Throwing here rejects the whole block, and the next best one is tried.
    void OnPostDeserialisation() override {
        if (cost < 0) throw std::runtime_error("no such price");
    }
    // Only the password outlives a reset; cost and moves return to their defaults.
    void KeepAcrossReset(const Prices& before) { password = before.password; }
};

template<SettingsStamp Stamp = SettingsStamp::None> struct PricesService {
    // The members of the shipped block, after its key.
    explicit PricesService(const char* shipped) {
        // Runs after the members below are set up, so the sink already catches what loading the
        // shipped block logs.
        DebugManager::Initialise(ConfigurationBuilder().AddAppender("a", {}).AttachAppenderToRoot("a").BuildXml());
        const auto file = shipped ? std::optional(File(shipped)) : std::nullopt;
        service.emplace(&served, types, EmbeddedSettings::Read("Settings", file, types));
    }
    // The sink captures this object and must not outlive it.
    ~PricesService() { SetLogSink(before); }
    static std::string File(const std::string& members) {
        // The members come after the key, so a test can give "TypeAndVersion" once more to replace
        // it.
        return R"({"UserId": "", "DataModels": {"Prices": {"TypeAndVersion": "prices.v2", )" + members + "}}}";
    }

    bool Serve(const std::vector<const char*>& blocks) {
        // An empty list means that nothing is served, which differs from no list at all, when the
        // fetch fails.
        served.blocks.emplace();
        for (const char* block : blocks) served.blocks->push_back({"prices.v2", ParseJson(block)});
        return service->RefreshSettingsFromContentEngine();
    }
    Prices<Stamp> Copy() const { return service->template GetDataModelCopy<Prices<Stamp>>(); }
    std::string Current() const { return fmt::format("{} {} {}", Copy().cost, Copy().moves, Copy().header.DataSource); }

    std::string logged;
    LogSink before = SetLogSink([this](LogLevel, const std::string& text) { logged += text + "\n"; });
    const std::vector<SettingsModelType> types = {SettingsModelType::Of<Prices<Stamp>>("Prices")};
    ServedSettings served;
    std::optional<RemoteSettingsService> service;
};
}

TEST(RemoteSettings, TheBlockWithTheHighestPriorityReplacesTheWholeModel) {
    struct Case {
        const char* shipped;
        std::vector<const char*> served;
        const char *expected, *logged;
    };
    const char* shipped = R"("Priority": 0, "cost": 5, "moves": 5)";
    // A served block must beat the shipped priority; a tie or no priority leaves the shipped one.
    // Between equal served blocks the first wins. Names match in any case and unknown ones are
    // ignored. A block replaces the whole model, so moves drops to its default 1 rather than
    // keeping the shipped 5. If the best block is broken the next one counts, and without a usable
    // shipped block even priority 0 is enough.
    for (const Case& each : std::vector<Case>{
             {shipped, {}, "5 5 Embedded", ""},
             {shipped, {R"({"Priority": 0, "cost": 7})"}, "5 5 Embedded", ""},
             {shipped, {R"({"cost": 7})"}, "5 5 Embedded", ""},
             {shipped, {R"({"priority": 1, "COST": 7, "new": 1})"}, "7 1 Remote", ""},
             {shipped, {R"({"Priority": 2, "cost": 7})", R"({"Priority": 2, "cost": 8})"}, "7 1 Remote", ""},
             {shipped,
              {R"({"Priority": 3, "cost": []})", R"({"Priority": 1, "cost": 8})"},
              "8 1 Remote",
              "the remote data"},
             {shipped, {R"({"Priority": 3, "cost": -1})", "7"}, "5 5 Embedded", "no such price"},
             {nullptr, {}, "1 1 None", "or is missing!"},
             {R"("Priority": 0, "cost": -1)", {}, "1 1 None", "probably outdated"},
             {R"("Priority": 0, "cost": )", {R"({"Priority": 0, "cost": 7})"}, "7 1 Remote", "The Json is malformed"},
             {R"("Priority": -0.5, "cost": 5)", {}, "5 1 Embedded", "or is missing!"},
             {R"("Priority": 0, "cost": 5, "TypeAndVersion": "prices.v1")", {}, "1 1 None", "has not been merged"}}) {
        PricesService prices(each.shipped);
        prices.Serve(each.served);
        SCOPED_TRACE(
            fmt::format("{} + {}: {}", each.shipped ? each.shipped : "", fmt::join(each.served, " "), prices.logged));
        EXPECT_EQ(prices.Current(), each.expected);
        // Where no message is expected, nothing at all may be logged.
        EXPECT_TRUE(*each.logged ? prices.logged.contains(each.logged) : prices.logged.empty());
    }
}

TEST(RemoteSettings, ARefreshDropsWhatWasWithdrawnAndTellsItsReaders) {
    PricesService prices(R"("Priority": 0, "cost": 5)");
    int updates = 0;
    prices.service->OnRemoteSettingsUpdated.Add(&prices, [&updates] { ++updates; });
    EXPECT_FALSE(prices.service->RefreshSettingsFromContentEngine());
    EXPECT_TRUE(prices.Serve({R"({"Priority": 1, "cost": 7})"}));
    EXPECT_TRUE(prices.service->HoldsServedBlocks());
    // The snapshot is a copy of its own and still says 7 after the service has gone back to 5.
    auto snapshot = prices.service->GetSettingsDataModelProviderCopy();
    prices.Serve({});
    EXPECT_FALSE(prices.service->HoldsServedBlocks()) << "they could not be fetched";
    EXPECT_EQ(prices.Current(), "5 1 Embedded");
    EXPECT_EQ(snapshot.GetDataModelCopy<Prices<SettingsStamp::None>>().cost, 7);
    EXPECT_EQ(updates, 2);

    prices.Serve({R"({"Priority": 1, "cost": 7})"});
    prices.served.blocks.reset();  // another player, whose catalogue cannot be fetched
    // Returns false, yet the former player's blocks are dropped and the listeners are told, which
    // makes the fourth update. The very first refresh also returned false but had nothing to drop,
    // so it was not counted.
    EXPECT_FALSE(prices.service->RefreshSettingsFromContentEngine());
    EXPECT_EQ(prices.Current(), "5 1 Embedded");
    EXPECT_EQ(updates, 4);
}

TEST(RemoteSettings, StampedModelsNeedAPriorityAboveZero) {
    auto blocks = {R"({"Priority": 5, "cost": 7, "password": "kept"})", R"({"Priority": 1, "cost": 8})"};
    {
        PricesService<SettingsStamp::OnReset> prices(R"("Priority": 0, "cost": 5)");
        // The shipped priority 0 is not enough for a stamped model, so the defaults stay, and
        // nothing is logged about it.
        EXPECT_EQ(prices.Current() + prices.logged, "1 1 Embedded");
        prices.Serve(blocks);
        EXPECT_EQ(prices.Current(), "7 1 Remote");
        prices.Serve({});
        // The withdrawn block takes its cost with it, but KeepAcrossReset carries the password
        // over.
        EXPECT_EQ(prices.Current() + " " + prices.Copy().password, "1 1 Embedded kept");
    }
    PricesService<SettingsStamp::AlsoWhenStored> prices(nullptr);
    prices.Serve(blocks);
    // Under this stamp the later block with priority 1 replaces the one with 5, and the source
    // reads Embedded although the block was served.
    EXPECT_EQ(prices.Current(), "8 1 Embedded");
}

TEST(RemoteSettings, ABrokenBlockIsLoggedWithoutItsSecrets) {
    PricesService prices(R"("Priority": 0, "password": "shipped!", "cost": "dear")");
    prices.Serve({R"({"password": "served!", "cost": "dear"})"});
    // The faulty value may appear in the log to help find the mistake, but the password beside it
    // may not, whether shipped or served.
    EXPECT_TRUE(prices.logged.contains("dear"));
    EXPECT_FALSE(prices.logged.contains("shipped!") || prices.logged.contains("served!"));
}

TEST(SettingsCheck, RefusesWhatTheGameWouldPassOver) {
    const std::vector types = {SettingsModelType::Of<Prices<SettingsStamp::OnReset>>("Prices")};
    auto file = &PricesService<>::File;
    struct Case {
        std::string shipped;
        std::map<std::string, std::string> served;
        const char* complaints;
    };
    // A served block is measured against the shipped priority, so 2 is refused below a shipped 3.
    // A misspelt model name brings two complaints: one for the unknown name and one for the model
    // left without a block.
    for (const Case& each :
         std::vector<Case>{{file(R"("Priority": 1)"), {{"prices.v2", R"({"Priority": 2})"}}, ""},
                           {file(R"("Priority": 1, "cots": 2)"), {}, R"(Prices: nobody reads "cots")"},
                           {file(R"("Priority": 0)"), {}, R"(Prices: it is ignored unless its "Priority" is above 0)"},
                           {file(R"("Priority": 3)"),
                            {{"prices.v2", R"({"Priority": 2})"}},
                            R"(prices.v2: it is ignored unless its "Priority" is above 3)"},
                           {file(R"("Priority": 1)"), {{"prices.v1", "{}"}}, "prices.v1: there is no such model"},
                           {R"({"UserId": "", "DataModels": {"Prizes": {}}})",
                            {},
                            "Prizes: there is no such model; Prices: it has no block"}})
        EXPECT_EQ(fmt::format("{}", fmt::join(CheckSettings(types, each.shipped, each.served), "; ")), each.complaints);
}

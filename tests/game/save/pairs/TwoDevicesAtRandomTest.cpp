// A player's two devices do at random what players do, and a simple book says what he must have in the end: what a deed
// changes counts each time, and what happens once counts once.  With levels and a home that pays by itself there is no
// book, but he must see what he expects.  A run that fails is made as short as it can be.
#include "PlayersDevice.h"
#include "game/ChildGame.h"
#include "server/TestServer.h"
#include "server/features/Players.h"

namespace {
// Goes as JSON from Pair::Begin to OneOfThem. Both sides use Describe, so a member that is missing
// there would not arrive.
struct Start {           // of a game
    std::string player;  // its folder
    NetworkSettings network;
    // Null leaves the device with the player of its folder; OneOfThem switches only when this is
    // an object.
    Json login = nullptr;  // of the player that the device takes on
    void Describe(Fields& fields) {
        fields("player", player);
        fields("network", network);
        fields("login", login);
    }
};

// Pair::Ask sends one of these and then waits for its answer, so orders and answers alternate
// strictly.
struct Order {
    std::string what;  // one of the deeds, or of the words below
    int number = 0;
    // The device lets them pass after the deed but before it answers, so that the next order can't
    // come sooner. A hasty step sends 0.
    float seconds = 0;  // that pass afterwards
    // The first is the server's time at this order. The second is the same through a whole run and
    // is read only when events are offered.
    DateTime now, begin;
    void Describe(Fields& fields) {
        fields("what", what);
        fields("number", number);
        fields("seconds", seconds);
        fields("now", now);
        fields("begin", begin);
    }
};

// Looks for a deed first and then for the fixed words. The kind of answer matters to Pair::Take: a
// deed gives an array of entries, "synchronise" a boolean, and a word that does its work without a
// result gives null, as does a word that nothing here knows.
Json Obey(PlayersDevice& device, const Order& order) {
    for (const auto* deeds : {&PlayersDevice::Deeds, &PlayersDevice::DeedsAtHome})
        for (const auto& deed : *deeds)
            if (deed.words == order.what) return ToJson(device.Do(deed, order.number));
    if (order.what == "comes home") return device.ComeHome();
    if (order.what == "enters a level") device.EnterLevel();
    if (order.what == "ends the level") device.EndLevel(order.number);
    if (order.what == "synchronise") return device.Synchronise();
    if (order.what == "look") return device.Look();
    if (order.what == "tell the player") return device.Player();
    if (order.what == "offer events") return ToJson(device.OfferEvents(order.number, order.begin));
    if (order.what == "begin") device.BeginAsRegularPlayer();
    if (order.what == "go online") device.GoOnline();
    if (order.what == "go offline") device.GoOffline();
    return nullptr;
}
}

// The body of each device's game, which Pair::Begin starts by this name. The prefix DISABLED_
// makes googletest pass it over in an ordinary run, where there is no parent to give orders.
TEST(TwoDevicesAtRandom, DISABLED_OneOfThem) {
    Start start;
    FromJson(ChildGame::Order(), start);
    std::vector<std::string> errors;
    // Set before the device exists, so that errors of its start are caught too. They wait in the
    // list until the next answer takes them along. Network errors are expected here, since devices
    // go offline and answers get lost.
    SetLogSink([&](LogLevel level, const std::string& line) {
        if (level == LogLevel::Fatal && !line.contains("Network Error")) errors.push_back(line);
    });
    PlayersDevice device({.player = start.player, .network = start.network});
    if (start.login.is_object()) {
        device.GoOnline();
        device.SwitchPlayer(start.login["player"], start.login["session-id"], start.login["session-secret"]);
    }
    // Ends when the parent has nothing more to say. Each order must get exactly one answer, or
    // Pair::Ask would wait in vain or read the answer to an earlier order.
    while (const auto heard = ChildGame::Parent().Hear()) {
        Order order;
        FromJson(*heard, order);
        // Before the deed, so that what it stores bears the server's time and both devices count
        // by one clock.
        device.SetClock(order.now);
        const Json answer = Obey(device, order);
        device.Wait(order.seconds);
        ChildGame::Parent().Say(
            {{"answer", answer}, {"errors", std::exchange(errors, {})}, {"troubles", device.TakeTroubles()}});
    }
}

namespace {
struct Step {
    bool isOnTablet = false;
    std::string what;
    int number = 0;
    bool isHasty = false;  // the next one follows before anything of it is sent
};

// The three flags are what Pair believes of the game, and they decide which steps are possible.
// Begin resets the last two, but isOffline outlives a kill, so that the new game can be put back
// as the old one was.
struct Device {
    std::string name;
    // Stands before the game, so that it is destroyed after it: the folder must be there for as
    // long as the game runs.
    TemporaryFolder folder = {};
    std::optional<ChildGame> game = {};
    bool isOffline = false, isInLevel = false, isAtHome = false;
};

// One server and two games that share a player. They live on from run to run, while the book, the
// diary and what he was told belong to a single run and start anew in BeginRun.
class Pair {
public:
    // The order matters: the phone makes the player and sends him to the server, which can then
    // open a second session for him, and with that the tablet takes him on.
    Pair() {
        Begin(phone);
        Ask(phone, "begin");
        Ask(phone, "synchronise");
        const std::string player = Ask(phone, "tell the player");
        Json login = server.With([&](World& world) { return NewSession(world, player); });
        login["player"] = player;
        Begin(tablet, login);
        Ask(tablet, "look");  // answers once it has logged in
        // Starts again without a login, so that from here on the tablet lives on what its own
        // folder holds.
        Begin(tablet);
        Ask(tablet, "synchronise");
    }

    // What is wrong in the end; nothing if all is well.
    std::string Run(const std::vector<Step>& steps) {
        if (std::string trouble = BeginRun(); !trouble.empty()) return trouble;
        for (const Step& step : steps) Take(step);
        std::string trouble = ComeToAgree();
        if (trouble.empty()) {  // home pays what the sum of both has earned
            // Only now, after both have agreed, does either device know the sum. Both then fill
            // the track, and what bears the same name in Entry::once is booked for the first of
            // them alone.
            for (bool isOnTablet : {false, true}) Take({isOnTablet, "sees the reward track fill"});
            trouble = ComeToAgree();
        }
        if (!trouble.empty()) return trouble;
        // Gives what is seen but was never booked a zero in the book, so that it is compared too:
        // 50 of something unbooked is reported as "50 in place of 0". What is booked but not seen
        // counts as 0 in the same way.
        for (const auto& [name, quantity] : sight) book.try_emplace(name);
        for (const auto& [name, quantity] : book)
            if (sight[name] != quantity) trouble += fmt::format("{}: {} in place of {}\n", name, sight[name], quantity);
        return trouble;
    }
    // Has no use for the book. It fails on troubles, such as a result that comes twice, and on
    // devices that don't agree. Both come home before the steps, so that they begin there, and
    // once more after them, so that waiting results are still shown.
    std::string RunAtHome(const std::vector<Step>& steps) {
        if (std::string trouble = BeginRun(); !trouble.empty()) return trouble;
        for (Device* device : {&phone, &tablet}) ComeHome(*device);
        for (const Step& step : steps) Take(step);
        for (Device* device : {&phone, &tablet}) ComeHome(*device);
        const std::string differences = ComeToAgree();
        // Troubles make Try build a new pair, even if both devices have the same in the end.
        isInStep &= troubles.empty();
        return troubles + differences;
    }
    std::string diary;
    // Try keeps the pair for the next run only if this is true. A run in which just the book was
    // wrong leaves it true, because the next book begins with what is then seen.
    bool isInStep = false;  // both devices have the same

private:
    std::string BeginRun() {
        diary.clear();
        troubles.clear();
        told.clear();
        begin = server.With([](World& world) { return world.Now(); });
        // A new number for each run gives it events of its own, which both devices and the server
        // must know by the same number and the same beginning.
        ++run;
        for (Device* device : {&phone, &tablet}) ListAtServer(Ask(*device, "offer events", run));
        // So that he can buy much, also on both devices at once.
        Ask(phone, "earns coins", 5000);
        Ask(phone, "wins a level", 1000);
        Ask(phone, "buys tickets for bingo", 2);
        if (const std::string trouble = ComeToAgree(); !trouble.empty()) return "at the beginning: " + trouble;
        // What was earned and bought above went through Ask and not through Take, so it is in no
        // book yet. The book takes it over from what both devices show.
        book = sight;
        // The one amount that begins at zero. Seen are full tiers and booked are paid ones, so the
        // two are equal in the end only if all full tiers have been paid, including those that
        // were full already.
        book.erase(PlayersDevice::tiers);
        known.clear();
        return "";
    }
    // Which then ranks their players.
    void ListAtServer(const Json& ends) {
        // Comes once from either device, hence OR REPLACE. The third run has the number 1,000,003
        // here, and its events begin a minute earlier for the server than for the devices.
        server.With([&](World& world) {
            for (const auto& [event, end] : ends.items())
                world.db.Run("INSERT OR REPLACE INTO testersEvents VALUES (?, ?, ?, ?)", event,
                             PlayersDevice::firstRun + run, begin - 1min, end.get<std::string>());
        });
    }
    // Serves the first start as well as a kill. The old game is gone before the new one opens the
    // same folder.
    void Begin(Device& device, const Json& login = nullptr) {
        device.isInLevel = device.isAtHome = false;
        device.game.reset();
        device.game.emplace("OneOfThem", ToJson(Start{device.folder.path + "/player", server.settings, login}));
        // A new game has not been offered the events of this run, so it gets them again with the
        // same number and beginning. In the constructor run is still 0 and there are none.
        if (run > 0) Ask(device, "offer events", run);
        if (run > 0 && !device.isOffline) Ask(device, "go online");
    }
    Json Ask(Device& device, const std::string& what, int number = 0, float seconds = 0.6f) {
        server.AdvanceClock(2s);  // saves are compared by the second
        const DateTime now = server.With([](World& world) { return world.Now(); });
        device.game->Say(ToJson(Order{what, number, seconds, now, begin}));
        const auto heard = device.game->Hear();
        // Nothing in Runs catches this, so a game that ends by itself stops the test with the
        // diary so far and is not made shorter.
        if (!heard) throw std::runtime_error(fmt::format("the {} has ended at \"{}\"\n{}", device.name, what, diary));
        // Errors are merely noted in the diary; troubles are kept apart, because RunAtHome fails
        // on them.
        for (const Json& error : (*heard)["errors"]) diary += "    " + error.get<std::string>() + "\n";
        for (const Json& trouble : (*heard)["troubles"])
            troubles += fmt::format("on the {} at \"{}\": {}\n", device.name, what, trouble.get<std::string>());
        return (*heard)["answer"];
    }
    // Steps are drawn without regard to where he is, so this first brings him to where the step is
    // possible. That also keeps a list valid from which Shorten has taken some steps.
    void Take(const Step& step) {
        Device& device = step.isOnTablet ? tablet : phone;
        // In an open level nothing but the steps of meanwhile can happen, and all else ends it
        // first. A level is entered from home, which a game that has just started has not reached.
        // So "enters a level" after "is killed" becomes "comes home" and then the level.
        const bool isDone = device.isInLevel && !std::ranges::count(meanwhile, step.what),
                   isElsewhere = step.what == "enters a level" && !device.isAtHome;
        if (isDone || isElsewhere || step.what == "comes home") ComeHome(device, step.number);
        if (step.what == "comes home") return;
        diary += fmt::format("  {:6} {} ({}){}", device.name, step.what, step.number, step.isHasty ? ", hastily" : "");
        if (step.what == "an hour passes") {
            server.AdvanceClock(1h);
        } else if (step.what == "is killed") {
            Begin(device);
        } else if (step.what == "loses an answer") {
            // An odd number such as 7 loses the answer about the inventory, an even one such as 8
            // that about the player's state.
            server.Add({.route = step.number % 2 ? "PATCH /inventory" : "PUT /player-state", .loseAnswer = true});
        } else {
            device.isInLevel |= step.what == "enters a level";
            if (step.what.starts_with("go")) device.isOffline = step.what == "go offline";
            const Json answer = Ask(device, step.what, step.number, step.isHasty ? 0 : 0.6f);
            // Of the orders that come this far, deeds are the ones that answer with an array.
            if (answer.is_array()) Enter(answer);
        }
        diary += "\n";
    }
    void ComeHome(Device& device, int number = 0) {
        diary += fmt::format("  {:6} comes home\n", device.name);
        // The level is ended before he comes home, and exchange sees to it that this happens once.
        if (std::exchange(device.isInLevel, false)) Ask(device, "ends the level", number);
        device.isOffline = false;
        device.isAtHome = true;
        for (const std::string result : Ask(device, "comes home")) {
            diary += fmt::format("    {}\n", result);
            // The set is common to both devices, so a result shown on the phone must not come on
            // the tablet either.
            if (!told.insert(result).second) troubles += fmt::format("{} comes again on the {}\n", result, device.name);
        }
    }
    // Writes a deed into the book. What has a name in once counts for the first device that
    // reports it, and the diary says "again" for the other: 100 coins reported by both under one
    // name make 100, not 200.
    void Enter(const Json& answer) {
        std::vector<Entry> entries;
        FromJson(answer, entries);
        for (const Entry& entry : entries) {
            const bool counts = entry.once.empty() || known.insert(entry.once).second;
            diary += fmt::format("  {}{}: {}", counts ? "" : "again ", entry.once, PrintJson(ToJson(entry.change)));
            for (const auto& [name, change] : entry.change)
                if (name.starts_with(furthest))
                    book[name] = std::max(book[name], change);
                else if (counts)
                    book[name] += change;
        }
    }
    // Lets the devices synchronise and look in turn until two looks in a row are equal. The phone
    // sends first, the tablet then has both, and in the second round the phone gets what the
    // tablet had. So they agree at the third look at the earliest, and after four rounds they are
    // given up.
    std::string ComeToAgree() {
        Sight other;
        isInStep = false;
        for (int round = 0; round < 4; ++round)
            for (Device* device : {&phone, &tablet}) {
                device->isOffline = false;
                if (!Ask(*device, "synchronise", 0, 0))
                    return fmt::format("the {} can't send all that it has", device->name);
                other = std::exchange(sight, {});
                FromJson(Ask(*device, "look", 0, 0), sight);
                // In the first round the phone would be compared with a look from before, and it
                // can't know yet what the tablet sends after it.
                isInStep = round > 0 && sight == other;
                if (isInStep) return "";
            }
        std::string differences;
        // The last look was the tablet's, so the phone's amount comes first.
        for (const auto& [name, quantity] : sight)
            if (other[name] != quantity) differences += fmt::format("{}: {} and {}\n", name, other[name], quantity);
        return "the devices don't agree: " + differences;
    }

    // What he does, or what happens, while a level is open.
    static constexpr const char* meanwhile[] = {"go online", "go offline",     "synchronise",
                                                "is killed", "an hour passes", "loses an answer"};
    // Stands before the devices and is therefore destroyed after them, so their games still have a
    // server when they end.
    TestServer server;
    Device phone{"phone"}, tablet{"tablet"};
    DateTime begin;
    int run = 0;
    // What he must have, and what the device that was asked last has shown.
    Sight book, sight;
    std::set<std::string> known;  // what has happened of all that happens once
    std::set<std::string> told;   // the results that he has seen
    std::string troubles;         // that he has seen
};

std::vector<std::string> BookedSteps() {
    std::vector<std::string> steps = {"go online", "go offline",     "synchronise",
                                      "is killed", "an hour passes", "loses an answer"};
    for (const auto& deed : PlayersDevice::Deeds) steps.push_back(deed.words);
    return steps;
}

// The same seed gives the same steps, as the standard fixes the numbers of mt19937 and braces are
// evaluated from left to right. A change to the choices, to their order or to the order of the
// draws gives old seeds other steps.
std::vector<Step> RandomSteps(int seed, const std::vector<std::string>& choices) {
    std::mt19937 random{unsigned(seed)};
    std::vector<Step> steps;
    for (int i = 0; i < 16; ++i)
        steps.push_back({.isOnTablet = random() % 2 == 0,
                         .what = choices[random() % choices.size()],
                         .number = int(random() % 1000),
                         .isHasty = random() % 4 == 0});
    return steps;
}

struct Runs {
    std::string (Pair::*run)(const std::vector<Step>& steps);
    std::optional<Pair> pair = {};
    std::string Try(const std::vector<Step>& steps) {
        // Each call replaces the alarm before it, so the ten minutes count for one run and not for
        // the whole test. When they are over, the signal ends the process.
        alarm(600);  // each run may last as long as a test
        if (!pair || !pair->isInStep) pair.emplace();
        const std::string trouble = ((*pair).*run)(steps);
        return trouble.empty() ? "" : pair->diary + trouble;
    }
    // Leaves out steps for as long as it still fails.
    std::string Shorten(std::vector<Step> steps, std::string trouble) {
        // For 16 steps it tries to leave out blocks of 8, then of 4, 2 and 1. If the run still
        // fails, the block stays out and the same place is tried again, since the later steps have
        // moved up; otherwise it goes on behind the block. Any trouble counts as failing, not just
        // the first one.
        for (std::size_t size = steps.size() / 2; size > 0; size /= 2)
            for (std::size_t at = 0; at + size <= steps.size();) {
                std::vector<Step> fewer = steps;
                fewer.erase(fewer.begin() + int(at), fewer.begin() + int(at + size));
                if (const std::string still = Try(fewer); still.empty())
                    at += size;
                else
                    steps = fewer, trouble = still;
            }
        return trouble;
    }
    // BREVLIN_SEEDS=1-5000 tries as many, and BREVLIN_SEEDS=17 repeats one and prints its steps.
    void TrySeeds(const char* usual, const std::vector<std::string>& choices) {
        const char* const wanted = std::getenv("BREVLIN_SEEDS");
        // A single number is both front and back, so "17" runs that seed alone. After three
        // failures the rest is not tried.
        const auto seeds = Split(wanted ? wanted : usual, "-");
        for (int seed = std::stoi(seeds.front()), failures = 0; seed <= std::stoi(seeds.back()) && failures < 3;
             ++seed) {
            const std::vector<Step> steps = RandomSteps(seed, choices);
            const std::string trouble = Try(steps);
            if (seeds.size() == 1) fmt::print("{}", pair->diary);
            if (trouble.empty()) continue;
            ++failures;
            ADD_FAILURE() << "with BREVLIN_SEEDS=" << seed << ":\n"
                          << trouble << "\nand in short:\n"
                          << Shorten(steps, trouble);
        }
    }
};
}

TEST(TwoDevicesAtRandom, GiveThePlayerAllThatHeHasEarnedAndPayItOnce) {
    Runs{&Pair::Run}.TrySeeds("1-20", BookedSteps());
}

TEST(TwoDevicesAtRandom, ShowHimEachResultOnceAndLeaveHimInHisLevel) {
    // What stands here several times is drawn more often: a race comes in 3 of 16 steps. There is
    // no "go online", because coming home already makes the device count as online.
    Runs{&Pair::RunAtHome}.TrySeeds("1-5",
                                    {"comes home", "comes home", "enters a level", "enters a level", "runs a race",
                                     "runs a race", "runs a race", "wins a level", "collects something in an event",
                                     "buys on the market", "sees the reward track fill", "go offline", "synchronise",
                                     "is killed", "an hour passes", "loses an answer"});
}

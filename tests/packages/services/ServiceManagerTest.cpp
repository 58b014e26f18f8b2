/*
 * Registers small services that note their name and the elapsed time on each update, and compares
 * that record with the expected order. Functions of the class itself do the work, but they need a
 * living ServiceManager object behind them. Services are kept by class, updated in the order they
 * were added, and leave when they are destroyed. The second test changes the list, or throws, in
 * the middle of an update.
 */
#include "packages/services/ServiceManager.h"

#include <gtest/gtest.h>

namespace {
// Shared by all the services here; the tests empty it as they read it, so that each update is
// compared alone.
std::string ticked;
// The letter makes each service a class of its own, which matters because only one of each class
// is kept.
template<char name> struct Service : IService {
    void HandleUpdate(float elapsedSeconds) override { ticked += fmt::format("{}{} ", name, elapsedSeconds); }
};
}

TEST(ServiceManager, TicksInOrderAndKeepsTheFirstOfAClass) {
    Service<'A'> a;
    // No manager exists yet: a lookup finds nothing, but adding throws.
    EXPECT_FALSE(ServiceManager::Get<Service<'A'>>());
    EXPECT_THROW(ServiceManager::Add(a), NullReference);

    ServiceManager services;
    Service<'C'> c, second;
    auto b = std::make_unique<Service<'B'>>();
    ServiceManager::Add(c);
    ServiceManager::Add(a);
    ServiceManager::Add(*b);
    // Of the same class as the first one, so it is ignored: the lookup still gives the first, and
    // C appears once per update.
    ServiceManager::Add(second);
    EXPECT_EQ(ServiceManager::Get<Service<'C'>>(), &c);
    ServiceManager::Update(0.5f);
    EXPECT_EQ(std::exchange(ticked, {}), "C0.5 A0.5 B0.5 ");

    // Destroying a service is enough to take it off the list; nothing has to remove it first.
    b.reset();
    EXPECT_FALSE(ServiceManager::Get<Service<'B'>>());
    ServiceManager::Update(1);
    EXPECT_EQ(std::exchange(ticked, {}), "C1 A1 ");
    ServiceManager::Reset();
    ServiceManager::Update(1);
    EXPECT_EQ(ticked, "");
}

TEST(ServiceManager, ATickSurvivesServicesThatAddResetOrThrow) {
    struct Meddler : IService {
        std::function<void()> meddle;
        void HandleUpdate(float) override { meddle(); }
    } meddler;
    ServiceManager services;
    Service<'A'> a;
    Service<'B'> b;
    ServiceManager::Add(meddler);
    ServiceManager::Add(a);
    // Runs one update in which the meddler, added first, acts before the others have had their
    // turn.
    auto tick = [&](std::function<void()> meddle) {
        ticked.clear();
        meddler.meddle = meddle;
        ServiceManager::Update(1);
        return std::exchange(ticked, {});
    };
    // A service added during an update has to wait for the next one, so B is absent here and
    // present below.
    EXPECT_EQ(tick([&] { ServiceManager::Add(b); }), "A1 ");
    // Log lines go into the same record as the ticks, which shows that the error is logged before
    // the remaining services run. The old sink is put back afterwards.
    LogSink before = SetLogSink([](LogLevel, const std::string& text) { ticked += text + " "; });
    EXPECT_EQ(tick([] { throw std::runtime_error("broken"); }), "a service's update: broken A1 B1 ");
    SetLogSink(before);
    // A reset also ends the update under way: A and B were still due and are not called.
    EXPECT_EQ(tick([] { ServiceManager::Reset(); }), "");
}

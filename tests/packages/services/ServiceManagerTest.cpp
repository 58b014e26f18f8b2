#include "packages/services/ServiceManager.h"

#include <gtest/gtest.h>

namespace {
std::string ticked;
template<char name> struct Service : IService {
    void HandleUpdate(float elapsedSeconds) override { ticked += fmt::format("{}{} ", name, elapsedSeconds); }
};
}

TEST(ServiceManager, TicksInOrderAndKeepsTheFirstOfAClass) {
    Service<'A'> a;
    EXPECT_FALSE(ServiceManager::Get<Service<'A'>>());
    EXPECT_THROW(ServiceManager::Add(a), NullReference);

    ServiceManager services;
    Service<'C'> c, second;
    auto b = std::make_unique<Service<'B'>>();
    ServiceManager::Add(c);
    ServiceManager::Add(a);
    ServiceManager::Add(*b);
    ServiceManager::Add(second);
    EXPECT_EQ(ServiceManager::Get<Service<'C'>>(), &c);
    ServiceManager::Update(0.5f);
    EXPECT_EQ(std::exchange(ticked, {}), "C0.5 A0.5 B0.5 ");

    b.reset();
    EXPECT_FALSE(ServiceManager::Get<Service<'B'>>());
    ServiceManager::Update(1);
    EXPECT_EQ(std::exchange(ticked, {}), "C1 A1 ");
    ServiceManager::Reset();
    ServiceManager::Update(1);
    EXPECT_EQ(ticked, "");
}

#include <gtest/gtest.h>

namespace {
struct Animal : Tracked {
    virtual int Legs() { return 0; }
};
struct Cat : Animal {
    int Legs() override { return 4; }
};
struct IPurring {
    virtual ~IPurring() = default;
    virtual int Purr() = 0;
};
struct LoudCat : IPurring, Cat {
    int Purr() override { return 9; }
};
struct Service {
    int answer = 42;
};
}

TEST(Ref, ReadsAsEmptyOnceDestroyed) {
    auto cat = std::make_unique<Cat>();
    Ref<Cat> ref = cat.get();
    Ref<Animal> base = ref;
    EXPECT_EQ(base->Legs(), 4);
    EXPECT_EQ(base.As<Cat>(), ref);
    EXPECT_FALSE(base.As<LoudCat>());
    cat = std::make_unique<Cat>();  // takes the same slot
    Ref<Cat> second = cat.get();
    EXPECT_FALSE(ref);
    EXPECT_EQ(base, nullptr);
    EXPECT_TRUE(second);
    try {
        ref->Legs();
        FAIL();
    } catch (const NullReference& error) {
        EXPECT_NE(std::string(error.what()).find("Cat"), std::string::npos) << error.what();
    }
}

TEST(Ref, HoldsServicesAndInterfaces) {
    Service service;
    Ref<Service> ref = &service;
    EXPECT_EQ(ref->answer, 42);
    EXPECT_THROW(Ref<Service>()->answer++, NullReference);
    auto cat = std::make_unique<LoudCat>();
    Ref<IPurring> purring = static_cast<IPurring*>(cat.get());  // the interface knows nothing of Tracked
    EXPECT_EQ(purring->Purr(), 9);
    cat.reset();
    EXPECT_FALSE(purring);
}

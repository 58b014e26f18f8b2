#include <gtest/gtest.h>

namespace {
struct Stove {
    void Cook(int) { Log(LogLevel::Warn, "burnt"); }
    std::map<std::string, int> Order() {
        LogOnce(LogLevel::Warn, "no salt");
        return {};
    }
};
template<class T> void Serve(T) {
    [] { Log(LogLevel::Warn, "spilt"); }();
}
}

TEST(Log, SaysWhereALineComesFrom) {
    std::string heard;
    LogSink before = SetLogSink([&](LogLevel, const std::string& text) { heard += LogPrefix() + text + "\n"; });
    Stove stove;
    stove.Cook(1);
    stove.Order();
    Serve(std::string());
    LogError(std::make_exception_ptr(std::runtime_error("too hot")), "the oven");
    SetLogSink(before);
    EXPECT_EQ(heard, "Stove::Cook - burnt\nStove::Order - no salt\nLogTest::Serve - spilt\nthe oven: too hot\n");
    EXPECT_EQ(LogPrefix(), "");
}

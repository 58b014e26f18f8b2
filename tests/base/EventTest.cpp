#include <gtest/gtest.h>

namespace {
struct Popup {
    Event<Popup*, std::string> closed;
};
struct Listener : Tracked {
    std::vector<std::string>& log;
    std::string name;
    std::function<void()> act = [] {};
    Listener(std::vector<std::string>& log, std::string name) : log(log), name(name) {}
    void OnClosed(Popup*, const std::string& why) {
        log.push_back(name + " " + why);
        act();
    }
    void OnAnything() { log.push_back(name + " anything"); }
};
using Lines = std::vector<std::string>;
}

TEST(Event, RemoveThenAddNeverRegistersTwice) {
    Lines log;
    Popup popup;
    Listener a(log, "a"), b(log, "b");
    popup.closed.Remove(&a, &Listener::OnClosed);  // absent: harmless
    for (int i = 0; i < 3; ++i) {
        popup.closed.Remove(&a, &Listener::OnClosed);
        popup.closed.Add(&a, &Listener::OnClosed);
    }
    popup.closed.Add(&b, &Listener::OnClosed);
    popup.closed.Add(&a, &Listener::OnAnything);
    popup.closed.Raise(&popup, "x");
    EXPECT_EQ(log, (Lines{"a x", "b x", "a anything"}));
}

TEST(Event, RaisesOverASnapshot) {
    Lines log;
    Popup popup;
    Listener a(log, "a"), b(log, "b"), c(log, "c");
    a.act = [&] {
        popup.closed.Remove(&b, &Listener::OnClosed);
        popup.closed.Add(&c, &Listener::OnClosed);
    };
    popup.closed.Add(&a, &Listener::OnClosed);
    popup.closed.Add(&b, &Listener::OnClosed);
    popup.closed.Raise(&popup, "1");
    EXPECT_EQ(log, (Lines{"a 1", "b 1"}));
    log.clear();
    a.act = [] {};
    popup.closed.Raise(&popup, "2");
    EXPECT_EQ(log, (Lines{"a 2", "c 2"}));
}

TEST(Event, MayBeDestroyedByAHandler) {
    Lines log;
    auto popup = std::make_unique<Popup>();
    Listener a(log, "a"), b(log, "b");
    a.act = [&] { popup.reset(); };
    popup->closed.Add(&a, &Listener::OnClosed);
    popup->closed.Add(&b, &Listener::OnClosed);
    popup->closed.Raise(nullptr, std::string(100, '!'));
    EXPECT_EQ(log.size(), 2u);
}

TEST(Event, SkipsAndDropsDestroyedTargets) {
    Lines log;
    Popup popup;
    Listener a(log, "a");
    auto b = std::make_unique<Listener>(log, "b"), c = std::make_unique<Listener>(log, "c");
    a.act = [&] { b.reset(); };
    popup.closed.Add(&a, &Listener::OnClosed);
    popup.closed.Add(b.get(), &Listener::OnClosed);  // dies during the raise
    popup.closed.Add(c.get(), &Listener::OnClosed);  // died before
    c.reset();
    popup.closed.Raise(&popup, "1");
    popup.closed.Raise(&popup, "2");
    EXPECT_EQ(log, (Lines{"a 1", "a 2"}));
}

TEST(Event, TakesSmallLambdasAndLetsExceptionsOut) {
    Lines log;
    Popup popup;
    Listener a(log, "a");
    popup.closed.Add(&a, [&log](Popup*, const std::string& why) { log.push_back("lambda " + why); });
    popup.closed.Raise(&popup, "x");
    a.act = [] { throw std::runtime_error("no"); };
    popup.closed.Add(&a, &Listener::OnClosed);
    EXPECT_THROW(popup.closed.Raise(&popup, "y"), std::runtime_error);
    EXPECT_EQ(log, (Lines{"lambda x", "lambda y", "a y"}));
}

TEST(Event, RaisedGuardedItReachesThoseAfterAListenerThatThrows) {
    std::string heard;
    LogSink before = SetLogSink([&](LogLevel, const std::string& text) { heard += text; });
    Event<int> event;
    event.Add(&heard, [] { throw std::runtime_error("broken"); });
    event.Add(&heard, [&heard](int number) { heard += fmt::format(", then {}", number); });
    event.RaiseGuarded("pausing", 5);
    SetLogSink(before);
    EXPECT_EQ(heard, "pausing: broken, then 5");
}

/*
 * Checks a bus that hands signals to listeners by the signal's type. A type is declared, then
 * methods subscribe to it, with or without the signal as argument, and firing calls them in the
 * order in which they subscribed. Signals fired the safe way wait in a queue until the bus is told
 * that firing is safe.
 */
#include "game/framework/signals/SignalBus.h"

#include <gtest/gtest.h>

namespace {
struct Bought {
    int price = 0;
};
struct Sold {};

struct SignalListener {
    std::vector<std::string> heard;
    SignalBus* bus = nullptr;
    void OnBought(const Bought& bought) { heard.push_back("bought " + std::to_string(bought.price)); }
    void OnAnything() { heard.push_back("anything"); }
    void OnThrow() { throw std::runtime_error("no"); }
};
}

TEST(SignalBus, DeliversByExactTypeInOrder) {
    SignalBus bus;
    SignalListener listener;
    bus.DeclareSignal<Bought>();
    bus.Subscribe<Bought>(&listener, &SignalListener::OnBought);
    bus.Subscribe<Bought>(&listener, &SignalListener::OnAnything);
    bus.Fire(Bought{5});
    bus.Fire(Sold());  // never declared: nobody can listen
    EXPECT_EQ(listener.heard, (std::vector<std::string>{"bought 5", "anything"}));
}

TEST(SignalBus, KeepsSafeSignalsUntilItIsSafe) {
    SignalBus bus;
    SignalListener listener;
    std::vector<std::string> log;
    LogSink before = SetLogSink([&](LogLevel, const std::string& text) { log.push_back(text); });
    // Subscribing before the type is declared is logged and has no effect, which is why "anything"
    // is never heard below.
    bus.Subscribe<Sold>(&listener, &SignalListener::OnAnything);
    bus.DeclareSignal<Bought>();
    bus.DeclareSignal<Sold>();
    bus.Subscribe<Bought>(&listener, &SignalListener::OnBought);
    bus.Subscribe<Sold>(&listener, &SignalListener::OnThrow);
    bus.FireSafe(Bought{1});
    bus.FireSafe(Sold());
    bus.FireSafe(Bought{2});
    EXPECT_TRUE(listener.heard.empty());
    // The queue is emptied in order here. The throw for Sold is caught and logged, so the second
    // Bought still arrives, and from now on safe signals are delivered at once.
    bus.MarkFiringSafe();
    bus.FireSafe(Bought{3});
    // The sink writes to a local list, so the old one must be back before that list is gone.
    SetLogSink(before);
    EXPECT_EQ(listener.heard, (std::vector<std::string>{"bought 1", "bought 2", "bought 3"}));
    EXPECT_EQ(log, (std::vector<std::string>{"Trying to subscribe to non-declared signal: (anonymous namespace)::Sold",
                                             "SignalBus Safe Fire Queue convert error: no"}));
}

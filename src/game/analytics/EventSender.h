#pragma once
#include "AnalyticsService.h"
#include "game/framework/signals/SignalBus.h"

// What a row may say of its signal besides properties.
struct EventContent {
    Json properties = Json::object();
    std::string name = {};  // in place of the row's
    std::optional<IAPDetails> purchase = {};
    std::optional<AdRevenue> adRevenue = {};  // is reported beside the event
};

template<class Fill> struct SignalOf : SignalOf<decltype(&Fill::operator())> {};
template<class Result, class Fill, class Signal, class... More>
struct SignalOf<Result (Fill::*)(const Signal&, More...) const> : std::type_identity<Signal> {};
template<class Result, class Signal, class... More> struct SignalOf<Result (*)(const Signal&, More...)>
    : std::type_identity<Signal> {};

// A row of the table of events: its name, who hears of it, and a function that turns a signal into its properties.  The
// function may ask the AnalyticsSources as well, and may return EventContent, or nothing: then there is no event.
struct EventSender {
    template<class Fill> EventSender(std::string name, std::vector<AnalyticsProviderType> receivers, Fill fill)
        : name(std::move(name)),
          receivers(std::move(receivers)),
          signal(typeid(typename SignalOf<Fill>::type)) {
        using Signal = SignalOf<Fill>::type;
        read = [fill](const void* data, const AnalyticsSources& sources) -> std::optional<EventContent> {
            const auto& signal = *static_cast<const Signal*>(data);
            if constexpr (requires { fill(signal, sources); })
                return ContentOf(fill(signal, sources));
            else
                return ContentOf(fill(signal));
        };
        subscribe = [](const EventSender& row, SignalBus& bus, AnalyticsService& service) {
            bus.Subscribe<Signal>(&service, [&](const Signal& signal) { service.OnSignal(row, &signal); });
        };
    }

    const std::string name;
    const std::vector<AnalyticsProviderType> receivers;
    const std::type_index signal;
    std::function<std::optional<EventContent>(const void* signal, const AnalyticsSources& sources)> read;
    void (*subscribe)(const EventSender& row, SignalBus& bus, AnalyticsService& service);

private:
    static std::optional<EventContent> ContentOf(Json properties) {
        return EventContent{.properties = std::move(properties)};
    }
    static std::optional<EventContent> ContentOf(std::optional<EventContent> content) { return content; }
};

std::span<const EventSender> EventSenders();  // the table: a signal with two rows is told in their order

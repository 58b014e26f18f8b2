/*
 * Keeps a maker for each type of step and adds its flow to a sequence on request, passing over
 * types that have none.
 */
#include "HomeSteps.h"

void HomeSteps::Add(HomeFlowTypes type, Maker make, std::function<bool()> hasLateNews) {
    makers[type] = std::move(make);
    if (hasLateNews) lateNews.emplace_back(type, std::move(hasLateNews));
}

std::optional<HomeFlowTypes> HomeSteps::StepWithLateNews() const {
    // The order of registration decides: the first type with news wins.
    for (const auto& [type, hasNews] : lateNews)
        if (hasNews()) return type;
    return std::nullopt;
}

void HomeSteps::AddTo(FlowSequence& sequence, HomeFlowTypes type, IHomeScreenContext& home) const {
    auto maker = makers.find(type);
    if (maker != makers.end()) sequence.AddFlow([&] { return maker->second(home); });
}

std::vector<std::string> HomeSteps::TypesWithoutMaker() const {
    std::vector<std::string> names;
    // Relies on the enum's values running from 0 without gaps.
    for (int i = 0; i < homeFlowTypeCount; ++i)
        if (!makers.contains(HomeFlowTypes(i))) names.push_back(ToJson(HomeFlowTypes(i)));
    return names;
}

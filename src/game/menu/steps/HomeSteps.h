#pragma once
#include "HomeFlowTypes.h"
#include "game/framework/Flow.h"

class IHomeScreenContext;

// The table of the home screen's steps: a maker for each type.  A type without a maker is no step.
//
//     steps.Add(HomeFlowTypes::eSalesFlow,
//               [&sales](IHomeScreenContext&) { return std::make_shared<SalesFlow>(sales); });
//
// All steps of a visit are made before the first one runs, so a step reads the player's state in Run.  News that may
// come later in the visit, as from a slow login, are told by the same step: home takes it again when `hasLateNews`.
class HomeSteps {
public:
    using Maker = std::function<std::shared_ptr<Flow>(IHomeScreenContext& home)>;  // null: no step on this visit
    void Add(HomeFlowTypes type, Maker make, std::function<bool()> hasLateNews = {});

    void AddTo(FlowSequence& sequence, HomeFlowTypes type, IHomeScreenContext& home) const;  // if it has a maker
    std::optional<HomeFlowTypes> StepWithLateNews() const;
    std::vector<std::string> TypesWithoutMaker() const;

private:
    std::map<HomeFlowTypes, Maker> makers;
    std::vector<std::pair<HomeFlowTypes, std::function<bool()>>> lateNews;
};

#pragma once
#include "HomeFlowTypes.h"
#include "game/framework/Flow.h"

class IHomeScreenContext;

// The table of the home screen's steps: a maker for each type.  A type without a maker is no step.
//
//     steps.Add(HomeFlowTypes::eSalesFlow,
//               [&sales](IHomeScreenContext&) { return std::make_shared<SalesFlow>(sales); });
//
// All steps of a visit are made before the first one runs, so a step reads the player's state in Run.
class HomeSteps {
public:
    using Maker = std::function<std::shared_ptr<Flow>(IHomeScreenContext& home)>;  // null: no step on this visit
    void Add(HomeFlowTypes type, Maker make) { makers[type] = std::move(make); }

    void AddTo(FlowSequence& sequence, HomeFlowTypes type, IHomeScreenContext& home) const;  // if it has a maker
    std::vector<std::string> TypesWithoutMaker() const;

private:
    std::map<HomeFlowTypes, Maker> makers;
};

#pragma once
// The tools that a player takes up in a level: the next tap uses the chosen one instead of making a move.
#include "game/board/rules/GridAction.h"

struct InGameBoostEntityData {
    std::string inGameBoostID;
    int purchaseQuantity = 0, purchaseCost = 0;
    int coinValue = 0;  // what a use of it counts for in the accounts
    int unlockLevel = 0;
    std::string name, usageDescription, purchaseDescription;  // keys of texts
    struct Action {
        std::string type;
        Json data;
        void Describe(Fields& fields);
    };
    std::vector<Action> actions;
    std::vector<std::shared_ptr<const IGridAction>> GridActions;  // made of them
    void Describe(Fields& fields);
};

struct InGameBoostData {
    std::vector<InGameBoostEntityData> boostData;

    const InGameBoostEntityData* GetData(const std::string& inGameBoostID) const;
    void BuildGridActions();  // after reading; throws DataError
    void Describe(Fields& fields) { fields("boostData", boostData); }
};

// Uses the boost that is selected on the entity that was tapped.  It stays selected where it finds no target.
void ApplyInGameBoost(GridResolver& resolver, const GridEntity& tapped);

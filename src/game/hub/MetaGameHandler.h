#pragma once
#include "IHubEvents.h"

// The hub: the list of the features around the levels.  It finds them, and tells them of each level: first the features
// in their order, then the active events, then its own listeners.  One that throws is logged, and stops no other.
//
// The order is that of the rows "Add..." in StartupOrder.cpp, and a feature gives its row a body:
//     STARTUP_STEP(AddXPManager) { startup.Get<MetaGameHandler>().Add(startup.Make<XPManager>(*Project().Player)); }
class MetaGameHandler : public Tracked {
public:
    void Add(IMetaGameFeature& feature) { features.push_back(&feature); }
    Task<> InitFeatures();  // one after another; fails with the first that fails
    void PostInit();
    void Reset();  // the event controllers

    template<class T> Ref<T> TryGetFeature() const {  // the first one
        for (const auto& feature : features)
            if (Ref<T> found = feature.As<T>()) return found;
        return {};
    }
    Ref<IHubEvents> events;
    std::vector<Ref<IMultiplierEvent>> GetAllActiveMultiplierEvents() const;

    void LevelEntered(GameProgressionMode mode);
    void LevelWon(GameProgressionMode mode);
    void StarsWon(GameProgressionMode mode);
    void LevelLost(GameProgressionMode mode);
    void LevelCutShort();                              // or there was none
    void AddToLevelReport(LevelReport& report) const;  // what the attempt has earned in each of them
    Event<GameProgressionMode> OnLevelEntered, OnLevelWon;

    bool HasItemsToLose() const;
    WinLoseItems GetItemsToLose(const AcceptedIcons& accepted);  // if this level is given up
    WinLoseItems GetItemsToWin(const AcceptedIcons& accepted);
    void GiveDebugItem(WinLoseItem item) {
        debugItemsToLose.push_back(std::move(item));
    }  // until the next of those two

    // ---- Answered by one feature each, and without it as for a player who has never met it ----
    GameProgressionMode CurrentProgression() const;
    int WinStreakLevel() const;
    std::map<std::string, int> WinStreakBoosts() const;  // with which the next level begins
    void ShowRewardMultiplierTag(SceneObject& place, LevelSelectionUI difficulty) const;

private:
    using LevelResult = void (ILevelResultListener::*)(GameProgressionMode);
    using ItemQuery = void (IWinLoseItemsProvider::*)(WinLoseItems&, const AcceptedIcons&) const;
    void Route(LevelResult result, GameProgressionMode mode);
    void Collect(ItemQuery query, WinLoseItems& items, const AcceptedIcons& accepted) const;

    std::vector<Ref<IMetaGameFeature>> features;
    WinLoseItems debugItemsToLose;
};

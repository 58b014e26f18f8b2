#pragma once
#include "IMetaGameFeature.h"

// An event whose currency is multiplied in hard levels.
class IMultiplierEvent {
public:
    virtual ~IMultiplierEvent() = default;
    virtual std::string CurrencySprite() const = 0;
    virtual int GetEventCurrencyAmountForDifficulty(LevelSelectionUI difficulty) const = 0;
};

// The timed events, as the hub sees them.
class IHubEvents : public Tracked {
public:
    virtual std::vector<Ref<ILevelResultListener>> ActiveEvents() const = 0;

    // These ask the events that are announced, active or ending.
    virtual bool HasCollectablesToLose() const = 0;
    virtual void GetPotentialEventCollectables(WinLoseItems& items, const AcceptedIcons& accepted) const = 0;
    virtual void AddToLevelReport(LevelReport&) const {}

    virtual std::vector<Ref<IMultiplierEvent>> GetAllActiveMultiplierEvents() const = 0;
};

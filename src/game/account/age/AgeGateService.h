#pragma once
#include "game/save/Player.h"

ENUM(GateType, COPPA_Over13, GDPR_Over16, Chat_Over18);

// Knows the player's age, which is asked for once, and what it permits.  Whoever has not given an age may do all.
class AgeGateService : public Tracked {
public:
    explicit AgeGateService(Player& player) : player(player) {
        player.Models.OnNewDataModelsSet.Add(this, &AgeGateService::OnDataModelsUpdated);
    }

    bool HasUserProvidedAge() const;
    bool HasReachedAgeOfConsent(GateType gate) const;
    static int GetMinimumAgeForGateType(GateType gate);

    void SetAge(int age);
    // Also when a merge brings a lower age from another device.  It comes before the player is saved, so that the save
    // holds what the listeners have changed.
    Event<int> OnAgeSet;

    std::string GetAnalyticsSegment() const;
    std::optional<int> GetAnalyticsAge() const;  // nothing of a child
    int GetAge() const;                          // what is stored, whether it counts or not
    void DebugReset();

private:
    std::optional<int> Age() const;
    void OnDataModelsUpdated();
    void Save();
    Player& player;
    std::optional<int> announcedAge;
};

#pragma once
#include "packages/Datastores/DataStoreManager.h"

struct MutedStateData {
    std::vector<std::string> mutedPlayers;
    bool muteAllMode = false;  // everybody is muted; only the stored record can say so

    void Describe(Fields& fields) {
        fields("mutedPlayers", mutedPlayers);
        fields("muteAllMode", muteAllMode);
    }
};

struct MuteStateDataStore : DataStoreBase {
    static constexpr auto fullName = "Vantrel.Core.ProfanityFilterService.MuteStateDataStore";
    std::optional<MutedStateData> MutedState;

    void Describe(Fields& fields) override { fields("MutedState", MutedState); }
};

// The players whose names and messages this player does not want to read.  They are kept on the device only, and are
// told nothing.
class MuteService : public Tracked {
public:
    explicit MuteService(DataStoreManager& stores);

    bool IsPlayerMuted(const std::string& playerId) const;
    void SetMutePlayer(const std::string& playerId, bool mute);
    Event<const std::string&, bool> OnPlayerMutedChanged;

private:
    DataStoreManager& stores;
    Ref<MuteStateDataStore> store;
};

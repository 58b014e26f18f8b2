/*
 * Keeps the list of muted players in a device record, answers whether a player is muted, and on a
 * real change commits the record before it raises the event.
 */
#include "MuteService.h"

MuteService::MuteService(DataStoreManager& stores)
    : stores(stores),
      store(stores.RegisterDeviceStorage<MuteStateDataStore>()) {
    // The other methods dereference MutedState without a check, so it must hold a value from here
    // on.
    if (!store->MutedState) store->MutedState.emplace();
}

bool MuteService::IsPlayerMuted(const std::string& playerId) const {
    const MutedStateData& state = *store->MutedState;
    return state.muteAllMode || std::ranges::count(state.mutedPlayers, playerId) > 0;
}

void MuteService::SetMutePlayer(const std::string& playerId, bool mute) {
    std::vector<std::string>& muted = store->MutedState->mutedPlayers;
    if ((std::ranges::count(muted, playerId) > 0) == mute) return;
    if (mute)
        muted.push_back(playerId);
    else
        std::erase(muted, playerId);
    stores.Commit(store);
    OnPlayerMutedChanged.RaiseGuarded("a muted player", playerId, mute);
}

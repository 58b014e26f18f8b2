#pragma once
#include "PlayerState.h"

// The "internalData" of the player-state document.  A section stays exactly as it was read until its provider changes
// it, so nothing is lost to a provider that is unknown, registers late or throws.
class PlayerStateSections {
public:
    void Register(Ref<IPlayerStateProvider> provider);  // in place of one of the same name
    void Load(Json sections);                           // hands every provider its own

    bool Collect();  // asks the providers; true when the player has changed a section since the last time
    const Json& Values() const { return values; }

    // Takes the server's sections that are missing here, and of the others those for which `serverWins`.
    void Merge(const Json& remote, const std::function<bool(bool hasProvider)>& serverWins);

private:
    struct Provider {
        Ref<IPlayerStateProvider> provider;
        std::optional<Json> lastAnswer = {};
    };
    void HandOver(const std::string& name, Provider& entry);
    static std::optional<Json> Ask(const Provider& entry);

    std::map<std::string, Provider> providers;
    Json values = Json::object();
    bool isLoaded = false;
};

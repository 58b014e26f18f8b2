#pragma once
#include "PlayerState.h"

// The "internalData" of the player-state document.  A section stays exactly as it was read until its provider changes
// it, so nothing is lost to a provider that is unknown, registers late or throws.
class PlayerStateSections {
public:
    void Register(Ref<IPlayerStateProvider> provider);  // in place of one of the same name
    void Load(Json sections);                           // hands every provider its own

    void Collect();  // asks the providers
    const Json& Values() const { return values; }

    // Has each provider merge its section, unless this copy has it already.  Without a provider, only another build can
    // have changed it: the server's counts if that has changed.
    void Merge(const Json& remote, bool hasServerChanged);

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

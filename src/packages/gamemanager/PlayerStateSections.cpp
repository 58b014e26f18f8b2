/*
 * Passes the sections of one JSON object out to their providers and takes changes back in. Load
 * and Register hand sections over, Collect asks for the present state, and Merge lets providers
 * work in a remote copy before it collects. The values kept here change only where an answer
 * differs from the provider's last one, or where a section has no provider to ask.
 */
#include "PlayerStateSections.h"

void PlayerStateSections::Register(Ref<IPlayerStateProvider> provider) {
    std::string name = provider->Name();
    Provider& entry = providers[name] = {provider};
    // Before the first Load there is nothing to hand over; Load then catches up with whoever has
    // registered.
    if (!isLoaded) return;
    Guard("a provider of the player state", [&] { provider->Initialise(); });
    HandOver(name, entry);
}

void PlayerStateSections::Load(Json sections) {
    values = std::move(sections);
    // Initialise runs once per provider, so a second Load only clears and refills them.
    if (!std::exchange(isLoaded, true))
        for (auto& [name, entry] : providers)
            Guard("a provider of the player state", [&] { entry.provider->Initialise(); });
    for (auto& [name, entry] : providers) HandOver(name, entry);
}

// A provider may write a section differently from how it read it.  Its first answer therefore counts as unchanged.
void PlayerStateSections::HandOver(const std::string& name, Provider& entry) {
    if (!entry.provider) return;
    Guard("loading a section of the player state", [&] {
        // Clearing comes first, or a section missing from the new values would leave the provider
        // with its former state.
        entry.provider->Clear();
        if (values.contains(name)) entry.provider->LoadStateData(values[name].is_object() ? values[name] : Json());
    });
    entry.lastAnswer = Ask(entry);
    // Without this, Collect would take the first answer for unchanged and the section would stay
    // missing.
    if (entry.lastAnswer && !values.contains(name)) values[name] = *entry.lastAnswer;
}

std::optional<Json> PlayerStateSections::Ask(const Provider& entry) {
    std::optional<Json> answer;
    if (entry.provider) Guard("saving a section of the player state", [&] { answer = entry.provider->GetStateData(); });
    return answer;
}

void PlayerStateSections::Collect() {
    for (auto& [name, entry] : providers) {
        std::optional<Json> answer = Ask(entry);
        // No answer means that the provider is absent or has thrown, and its section is kept as it
        // stands.
        if (!answer || (entry.lastAnswer && *answer == *entry.lastAnswer)) continue;
        entry.lastAnswer = answer;
        values[name] = std::move(*answer);
    }
}

void PlayerStateSections::Merge(const Json& remote, bool hasServerChanged) {
    for (auto& [name, section] : remote.items()) {
        const auto entry = providers.find(name);
        if (entry == providers.end() || !entry->second.provider) {
            if (hasServerChanged || !values.contains(name)) values[name] = section;
        } else if (hasServerChanged && section.is_object()) {
            Guard("merging a section of the player state", [&] { entry->second.provider->MergeStateData(section); });
        }
    }
    // What the providers merged reaches the values only by being asked for.
    Collect();
}

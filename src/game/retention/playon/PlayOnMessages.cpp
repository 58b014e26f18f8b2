/*
 * Turns the settings into candidates with their rules, and picks the message for a level from
 * them. Each settings update rebuilds the list and requests the packs that are not installed yet.
 * TryGetMessage never waits for a pack: it passes over the message until the pack is there.
 */
#include "PlayOnMessages.h"

#include "PlayOnMessagePresenter.h"
#include "game/content/RequestAssetPack.h"

PlayOnMessages::PlayOnMessages(const Surroundings& surroundings) : game(surroundings) {
    game.remoteSettings.OnRemoteSettingsUpdated.Add(this, &PlayOnMessages::UpdateSettings);
    UpdateSettings();
}

void PlayOnMessages::UpdateSettings() {
    messages.clear();
    for (PlayOnMessageModel& model : game.remoteSettings.GetDataModelCopy<PlayOnMessageSettingsModel>().Messages) {
        // The rules must be made before the next line moves the model away.
        auto rules = JsonValidationCriteriaFactory(game.facts).Create(model.ValidationCriteria);
        messages.push_back({std::move(model), std::move(rules)});
    }
    RequestPacks();
}

void PlayOnMessages::RequestPacks() {
    if (!ContextualPlayOnMessagesEnabled()) return;
    // insert comes last in the condition, so only a missing pack is marked as requested, and two
    // messages with the same pack request it once.
    for (const Candidate& message : messages)
        if (const std::string& pack = message.model.AssetPackName;
            !pack.empty() && !game.packs.HasPack(pack) && requestedPacks.insert(pack).second)
            RequestAssetPack(game.downloads, game.packs, pack);
}

auto PlayOnMessages::TryGetMessage() const -> std::optional<Message> {
    if (!ContextualPlayOnMessagesEnabled()) return {};
    for (const auto& [model, rules] : messages) {
        auto subject = subjects.find(model.MessageType);
        if (subject == subjects.end() || !game.packs.HasPack(model.AssetPackName)) continue;
        if (!rules->IsMet()) continue;
        // The subject is asked last. An empty Fill means it has nothing to speak of, and the
        // search goes on with the next message.
        if (Fill fill = subject->second()) return Message{model, std::move(fill)};
    }
    return {};
}

std::unique_ptr<IPlayOnMessagePresenter> PlayOnMessages::CreatePresenter(LevelAccountData& account) {
    return std::make_unique<PlayOnMessagePresenter>(*this, account);
}

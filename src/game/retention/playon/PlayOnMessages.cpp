#include "PlayOnMessages.h"

#include "PlayOnMessagePresenter.h"
#include "game/content/RequestAssetPack.h"

PlayOnMessages::PlayOnMessages(const Surroundings& surroundings) : game(surroundings) {
    game.remoteSettings.OnRemoteSettingsUpdated.Add(this, &PlayOnMessages::RequestPacks);
    RequestPacks();
}

void PlayOnMessages::RequestPacks() {
    if (!ContextualPlayOnMessagesEnabled()) return;
    for (const PlayOnMessageModel& message : Messages())
        if (const std::string& pack = message.AssetPackName;
            !pack.empty() && !game.packs.HasPack(pack) && requestedPacks.insert(pack).second)
            RequestAssetPack(game.downloads, game.packs, pack);
}

auto PlayOnMessages::TryGetMessage() const -> std::optional<Message> {
    if (!ContextualPlayOnMessagesEnabled()) return {};
    const JsonValidationCriteriaFactory rules(game.facts);
    for (const PlayOnMessageModel& model : Messages()) {
        auto subject = subjects.find(model.MessageType);
        if (subject == subjects.end() || !game.packs.HasPack(model.AssetPackName)) continue;
        if (!rules.Create(model.ValidationCriteria)->IsMet()) continue;
        if (Fill fill = subject->second()) return Message{model, std::move(fill)};
    }
    return {};
}

std::unique_ptr<IPlayOnMessagePresenter> PlayOnMessages::CreatePresenter(LevelAccountData& account) {
    return std::make_unique<PlayOnMessagePresenter>(*this, account);
}

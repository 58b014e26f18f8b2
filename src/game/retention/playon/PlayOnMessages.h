#pragma once
#include "PlayOnMessageSettingsModel.h"
#include "game/level/services/IPlayOnMessages.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"
#include "game/settings/IFeatureFlags.h"
#include "packages/AssetBundles/AssetManager.h"

class OTAContentManager;

// The last offers to play on, which speak of what this player has at stake.  The first one of the settings counts whose
// rules fit, whose subject the player has, and whose art is installed.
class PlayOnMessages : public IPlayOnMessages {
public:
    struct Surroundings {
        GlobalRemoteSettingsProvider& remoteSettings;
        const IFeatureFlags& flags;
        const IPlayerFacts& facts;
        AssetManager& packs;
        OTAContentManager& downloads;
    };
    explicit PlayOnMessages(const Surroundings& game);

    // Fills a message's screen, which comes from a pack.  A subject gives none while there is nothing to speak of.
    using Fill = std::function<void(SceneObject& content)>;
    using Subject = std::function<Fill()>;
    std::map<std::string, Subject> subjects;  // by the MessageType of the settings

    struct Message {
        PlayOnMessageModel model;
        Fill fill;
    };
    std::optional<Message> TryGetMessage() const;
    LoadAssetResult<ScreenAsset> LoadContent(const PlayOnMessageModel& model) const {
        return game.packs.LoadAsset<ScreenAsset>(model.AssetPackName, model.PrefabPath);
    }

    bool ContextualPlayOnMessagesEnabled() const override { return game.flags.ContextualPlayOnMessagesEnabled(); }
    std::unique_ptr<IPlayOnMessagePresenter> CreatePresenter(LevelAccountData& account) override;

private:
    struct Candidate {
        PlayOnMessageModel model;
        std::shared_ptr<const IValidationCriteria> rules;
    };
    void UpdateSettings();
    void RequestPacks();

    const Surroundings game;
    std::vector<Candidate> messages;  // in the order of the settings
    std::set<std::string> requestedPacks;
};

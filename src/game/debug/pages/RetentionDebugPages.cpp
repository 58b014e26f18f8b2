// What keeps players, or brings them back: gifts and last offers, as the settings list them.
#include "game/framework/Refs.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/retention/playon/PlayOnMessageSettingsModel.h"
#include "game/retention/welcomeback/WelcomeBackGiftController.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

class WelcomeBackGiftPage : public DebugMenuPage {
    void OnPageOpened() override {
        auto gifts = LevelServices::Current().metaGame->TryGetFeature<WelcomeBackGiftController>();
        AddLiveLabel([=] { return "Last seen at home: " + gifts->GetLastTimeSeenMainMenu().ToText(); });
        AddButton("Allow another one in this run", [=] { gifts->DebugAllowAnotherGift(); });
        // A copy taken at opening. The headings and labels below are built from it once, so new
        // settings show when the page is opened again; only the time above is live.
        const WelcomeBackGiftSettingsModel settings = gifts->Settings();
        for (const WelcomeBackGiftModel& gift : settings.Gifts) {
            AddHeading("Id: " + gift.Id);
            AddLabel(Describe(gift));
        }
    }
    // Writes out one gift as the settings hold it: the keys of its texts and not the translations,
    // then a line for each payout, then the criteria.
    static std::string Describe(const WelcomeBackGiftModel& gift) {
        std::string text = fmt::format("TitleLocalisationKey: {}\nDescriptionLocalisationKey: {}\nPayouts:\n",
                                       gift.TitleLocalisationKey, gift.DescriptionLocalisationKey);
        // The gift's name and the avatar's id stand side by side without a space, so when one of
        // them is empty it leaves no gap.
        for (const RewardPayout& payout : gift.Payouts)
            text += fmt::format("- {} {} {}{} isGift: {}\n", payout.quantity, payout.name, payout.giftName,
                                payout.avatarId, TrueOrFalse(payout.isGift));
        return text + "Validation Criteria: " + PrintJson(gift.ValidationCriteria, true);
    }
};
DEBUG_PAGE(WelcomeBackGiftPage);

class ContextualPlayOnMessagesDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<IFeatureFlags> flags = Project().FeatureFlags;
        // Missing flags count as false, and the test comes first so that they are not asked when
        // there are none.
        AddLabel(fmt::format("Enabled on Kavon Cloud Dashboard: {}",
                             TrueOrFalse(flags && flags->ContextualPlayOnMessagesEnabled())));
        // The messages are listed whether the flag is on or off, so the settings can be checked
        // before the feature is enabled.
        const auto settings = Project().GlobalRemoteSettingsProvider->GetDataModelCopy<PlayOnMessageSettingsModel>();
        for (const PlayOnMessageModel& message : settings.Messages) {
            AddHeading("MessageType: " + message.MessageType);
            AddLabel(fmt::format("AssetPackName: {}\nPrefabPath: {}\nValidationCriteria:\n{}", message.AssetPackName,
                                 message.PrefabPath, PrintJson(message.ValidationCriteria, true)));
        }
        // Tells an empty list from a page that failed to fill, as the loop adds nothing for it.
        if (settings.Messages.empty()) AddLabel("There are no messages.");
    }
};
DEBUG_PAGE(ContextualPlayOnMessagesDebugPage);

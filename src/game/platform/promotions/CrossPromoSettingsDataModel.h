/*
 * Describes the remote settings for promoted games: a library of definitions, and two lists of ids
 * that pick from it.
 */
#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// Another game that is promoted, with its names in the stores and in analytics.
struct CrossPromoDefinition {
    // The sequences refer to a game by this id. CrossPromoService::Find takes the first match, so
    // a second definition with the same id is never shown.
    std::string Id;
    // One pair per store. If either value of the current store's pair is empty, the game is left
    // out there.
    std::string AmazonAppBundleId, AmazonStoreUrl, AndroidAppBundleId, AndroidStoreUrl, IosOpenAppUrl, IosStoreUrl;
    std::string TitleKey, ButtonTitleInstalledKey, ButtonTitleNotInstalledKey;
    std::string OtaContentFileName;  // the download with its pictures
    std::string SourceGameId, TargetGameId, CreativeId, Deeplink;

    void Describe(Fields& fields) {
        fields("Id", Id);
        fields("AmazonAppBundleId", AmazonAppBundleId);
        fields("AmazonStoreUrl", AmazonStoreUrl);
        fields("AndroidAppBundleId", AndroidAppBundleId);
        fields("AndroidStoreUrl", AndroidStoreUrl);
        fields("IosOpenAppUrl", IosOpenAppUrl);
        fields("IosStoreUrl", IosStoreUrl);
        fields("TitleKey", TitleKey);
        fields("ButtonTitleInstalledKey", ButtonTitleInstalledKey);
        fields("ButtonTitleNotInstalledKey", ButtonTitleNotInstalledKey);
        fields("OtaContentFileName", OtaContentFileName);
        fields("SourceGameId", SourceGameId);
        fields("TargetGameId", TargetGameId);
        fields("CreativeId", CreativeId);
        fields("Deeplink", Deeplink);
    }
};

struct CrossPromoSequenceData {
    // The order counts unless IsRandomised is set, and an id that the library lacks is skipped.
    std::vector<std::string> IdSequence;
    // The popup list is shuffled each time it is read, the medallion's round once per settings
    // update.
    bool IsRandomised = false;
    void Describe(Fields& fields) {
        fields("IdSequence", IdSequence);
        fields("IsRandomised", IsRandomised);
    }
};

// Which other games are promoted: in the popup, and one after another on the medallion.
struct CrossPromoSettingsDataModel : GameSettingsDataModel {
    static constexpr auto key = "st.cross-promo-settings-model.v1";
    std::vector<CrossPromoDefinition> CrossPromoLibrary;
    // The two are independent, but the medallion needs a game that can be shown in each of them.
    CrossPromoSequenceData PopupSequence, BadgeCycleSequence;

    void Describe(Fields& fields) override {
        fields("CrossPromoLibrary", CrossPromoLibrary);
        fields("PopupSequence", PopupSequence);
        fields("BadgeCycleSequence", BadgeCycleSequence);
    }
};

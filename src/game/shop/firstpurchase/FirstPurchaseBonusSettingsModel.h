/*
 * Holds the settings of the first purchase bonus: who gets the offer, what it unlocks, how long it
 * lasts, how often it is announced and which pictures go with it.
 */
#pragma once
#include "game/settings/targeting/ValidationCriteria.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct FirstPurchaseBonusSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.first-purchase-bonus-settings-model.v2";
    static constexpr SettingsStamp stamp = SettingsStamp::OnReset;
    // Checked when the offer is to be shown and when its time is to start. A player who no longer
    // matches stops seeing it, but an end already fixed stays as it is.
    ValidationCriteria validationCriteria;
    std::string itemId;  // the kitchen option that it unlocks; empty: there is no offer
    // Counted from the last announcement: 30 gives 1800 seconds. With 0 the next one is due at
    // once.
    int popupCoolDownMinutes = 0;
    std::string shopBannerImage, offerAvatarImage, offerBannerImage, popupImage;  // below kStandardSpritePath
    // Used once to fix the end in the save, so a later change does not move the end for players
    // who have already seen the offer.
    int offerExpiresAfterSeconds = 0;  // from its first showing; negative: never

    static constexpr auto kStandardSpritePath = "Sprites/UI/Shop/FirstPurchaseBonus/";
    void Describe(Fields& fields) override {
        fields("validationCriteria", validationCriteria);
        fields("itemId", itemId);
        fields("popupCoolDownMinutes", popupCoolDownMinutes);
        fields("shopBannerImage", shopBannerImage);
        fields("offerAvatarImage", offerAvatarImage);
        fields("offerBannerImage", offerBannerImage);
        fields("popupImage", popupImage);
        fields("offerExpiresAfterSeconds", offerExpiresAfterSeconds);
    }
};

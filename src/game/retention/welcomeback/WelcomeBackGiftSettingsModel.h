/*
 * Holds the settings for gifts offered to a returning player, together with the notifications and
 * minimum level that go with them. Both types list their fields in Describe, under the names used
 * in the stored form. Check inspects a filled model and returns its complaints as text, so an
 * empty list means that it found nothing to object to.
 */
#pragma once
#include "game/records/NotificationDataModels.h"
#include "game/records/RewardPayout.h"
#include "game/settings/targeting/ValidationCriteria.h"
#include "game/settings/targeting/ValidationCriteriaFactory.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct WelcomeBackGiftModel {
    std::string Id;
    std::vector<RewardPayout> Payouts;
    std::string TitleLocalisationKey, DescriptionLocalisationKey;
    Json ValidationCriteria;  // rules in their JSON form; null: for every player

    void Describe(Fields& fields) {
        fields("Id", Id);
        fields("Payouts", Payouts);
        fields("TitleLocalisationKey", TitleLocalisationKey);
        fields("DescriptionLocalisationKey", DescriptionLocalisationKey);
        fields("ValidationCriteria", ValidationCriteria);
    }
};

struct WelcomeBackGiftSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.welcome-back-gift-settings-model.v1";
    static constexpr SettingsStamp stamp = SettingsStamp::OnReset;
    std::vector<WelcomeBackGiftModel> Gifts;  // the first one whose rules pass is offered
    std::vector<TimeSpanNotificationDataModel> Notifications;
    int NotificationsMinLevel = 0;

    std::vector<std::string> Check() const override {
        // Complaints about the rules come first and those about payouts are appended, so one call
        // reports both kinds.
        std::vector<std::string> complaints = ComplaintsAboutJsonRulesOf(Gifts);
        // Each matching payout gives its own complaint: a gift with both KitchenCash and
        // SideMapTickets yields two.
        for (const WelcomeBackGiftModel& gift : Gifts)
            for (const RewardPayout& payout : gift.Payouts)
                if (payout.name == "KitchenCash" || payout.name == "SideMapTickets")
                    complaints.push_back(fmt::format("gift \"{}\" shows {}, but never pays it", gift.Id, payout.name));
        return complaints;
    }
    void Describe(Fields& fields) override {
        fields("Gifts", Gifts);
        fields("Notifications", Notifications);
        fields("NotificationsMinLevel", NotificationsMinLevel);
    }
};

#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// What an advert may add to an event's reward: one of these, each as likely.
struct GMEventAdRewardSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.gm-event-reward-settings-model.v1";
    struct GMEventAdRandomReward {
        std::string Currency;
        int Quantity = 0;
        void Describe(Fields& fields) {
            fields("Currency", Currency);
            fields("Quantity", Quantity);
        }
    };
    std::vector<GMEventAdRandomReward> remoteRewards;

    void Describe(Fields& fields) override { fields("m_remoteRewards", remoteRewards); }
};

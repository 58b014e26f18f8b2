/*
 * Holds the settings for links: which handler serves which link id, and the text keys for the
 * messages. Describe ties each member to its name in the data.
 */
#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct DeeplinkingServiceSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.deeplinking-settings-model.v1";
    std::map<std::string, std::string> Handlers;  // the name of the handler for each link id
    // There are no default keys here: each stays empty until the data fills it.
    std::string EventInactiveLocalizationKey, LandingPageIssueLocalizationKey, StartingSoonLocalizationKey;
    std::string LevelTooLowLocalizationKey, InsideLevelLocalizationKey, TeamRequiredLocalizationKey;

    // The quoted names belong to the data, so they must stay as they are when a member is renamed.
    void Describe(Fields& fields) override {
        fields("Handlers", Handlers);
        fields("EventInactiveLocalizationKey", EventInactiveLocalizationKey);
        fields("LandingPageIssueLocalizationKey", LandingPageIssueLocalizationKey);
        fields("StartingSoonLocalizationKey", StartingSoonLocalizationKey);
        fields("LevelTooLowLocalizationKey", LevelTooLowLocalizationKey);
        fields("InsideLevelLocalizationKey", InsideLevelLocalizationKey);
        fields("TeamRequiredLocalizationKey", TeamRequiredLocalizationKey);
    }
};

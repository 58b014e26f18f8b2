/*
 * Holds the remotely set sampling rates and looks one up by event name, with the caller's default
 * for events that have none; a stored 0 counts as a rate.
 */
#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct AnalyticsSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.analytics-settings-model.v1";
    std::map<std::string, int> samplingRates;  // in percent, by the name of the event

    int TryGetSamplingRate(const std::string& eventName, int defaultRate) const {
        auto found = samplingRates.find(eventName);
        return found == samplingRates.end() ? defaultRate : found->second;
    }
    void Describe(Fields& fields) override { fields("samplingRates", samplingRates); }
};

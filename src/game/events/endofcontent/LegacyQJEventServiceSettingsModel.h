/*
 * Holds the settings from which QJEventService builds its event, read by the field names in
 * Describe.
 */
#pragma once
#include "game/settings/records/QJEventDefinition.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct LegacyQJEventServiceSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.legacy-event-service-settings-model.v1";
    int EventEncryptionCutOffDate = 0;  // the files of an event that began before it may be unencrypted
    std::vector<QJSegmentedEventDefinitionGroup> Events;

    // Only the date is carried over; the event definitions from before the reset are not.
    void KeepAcrossReset(const LegacyQJEventServiceSettingsModel& before) {
        EventEncryptionCutOffDate = before.EventEncryptionCutOffDate;
    }
    void Describe(Fields& fields) override {
        fields("EventEncryptionCutOffDate", EventEncryptionCutOffDate);
        fields("Events", Events);
    }
};

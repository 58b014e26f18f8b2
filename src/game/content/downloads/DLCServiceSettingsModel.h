/*
 * Limits for the download service: by default three downloads and one installation at once, three
 * attempts, and five seconds for a stalled request. Describe ties each member to a field name, so
 * a new setting needs a line there too.
 */
#pragma once
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

struct DLCServiceSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "st.dlcservice-settings-model.v1";
    bool VerboseOutput = false;
    std::uint32_t DownloadSlotsCount = 3, InstallSlotsCount = 1;  // that may run at once
    std::uint32_t MaxDownloadAttempts = 3;
    std::uint32_t DownloadRequestTimeoutInSeconds = 5;  // of a download that stalls; 0: none

    void Describe(Fields& fields) override {
        fields("VerboseOutput", VerboseOutput);
        fields("DownloadSlotsCount", DownloadSlotsCount);
        fields("InstallSlotsCount", InstallSlotsCount);
        fields("MaxDownloadAttempts", MaxDownloadAttempts);
        fields("DownloadRequestTimeoutInSeconds", DownloadRequestTimeoutInSeconds);
    }
};

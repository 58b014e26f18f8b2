/*
 * Holds the switches for promoting other games, one set per segment of players, and picks the set
 * for the current player in list order, so an earlier entry wins over a later one that fits too.
 */
#pragma once
#include "game/settings/targeting/ValidationCriteria.h"
#include "packages/RemoteSettingsService/GameSettingsDataModel.h"

// Where other games are promoted to a segment of players.
struct SegmentedClientCrossPromoSettings {
    ::ValidationCriteria ValidationCriteria;
    bool ShowOnQuitLevelWhenOutOfLives = false, ShowOnQuitLevelWhenNotOutOfLives = false,
         ShowHomeScreenMedallion = false;
    int HomeScreenMedallionCycleTimeSeconds = 0;  // below 1: it stays with one game
    // CrossPromoController compares with >=, so a player who has just reached this level already
    // qualifies.
    int HomeScreenMedallionRequiredLevel = 0;

    void Describe(Fields& fields) {
        fields("ValidationCriteria", ValidationCriteria);
        fields("ShowOnQuitLevelWhenOutOfLives", ShowOnQuitLevelWhenOutOfLives);
        fields("ShowOnQuitLevelWhenNotOutOfLives", ShowOnQuitLevelWhenNotOutOfLives);
        fields("ShowHomeScreenMedallion", ShowHomeScreenMedallion);
        fields("HomeScreenMedallionCycleTimeSeconds", HomeScreenMedallionCycleTimeSeconds);
        fields("HomeScreenMedallionRequiredLevel", HomeScreenMedallionRequiredLevel);
    }
};

struct ClientCrossPromoSettingsModel : GameSettingsDataModel {
    static constexpr auto key = "qj.client-cross-promo-settings-model.v2";
    std::vector<SegmentedClientCrossPromoSettings> SegmentedSettings;

    // The pointer leads into SegmentedSettings, so it holds only while this model lives and the
    // list stays unchanged. CrossPromoController::Segment copies the entry out for that reason.
    const SegmentedClientCrossPromoSettings* GetSettings() const {  // the first that fits the player, or null
        auto found =
            std::ranges::find_if(SegmentedSettings, [](auto& each) { return each.ValidationCriteria.IsValid(true); });
        return found == SegmentedSettings.end() ? nullptr : &*found;
    }
    void Describe(Fields& fields) override { fields("SegmentedSettings", SegmentedSettings); }
};

/*
 * Reads the match settings and the pre-game boosts on top of what BoardContent has read, and tells
 * what a boost is worth. The Describe methods tie field names to members for the JSON reader.
 * Complaints from both reads are collected and thrown together at the end, so the first bad source
 * does not hide the second.
 */
#include "MatchContent.h"

void MatchGameSettings::ScoreSettings::ScoreMapping::Describe(Fields& fields) {
    fields("scoreType", scoreType);
    fields("scoreValue", scoreValue);
}
void MatchGameSettings::ScoreSettings::ScoreSetting::Describe(Fields& fields) {
    fields("tokenID", tokenID);
    fields("scoreMapping", scoreMapping);
}
void MatchGameSettings::ScoreSettings::Describe(Fields& fields) {
    fields("defaultStarValues", defaultStarValues);
    fields("tokenActionScores", tokenActionScores);
}
void MatchGameSettings::AutoPlaySettings::Describe(Fields& fields) {
    fields("enabled", enabled);
    fields("delayBetweenMoves", delayBetweenMoves);
}
void MatchGameSettings::Describe(Fields& fields) {
    fields("scoreSettings", scoreSettings);
    fields("heroModeSettings", heroModeSettings);
    fields("autoPlayControllerSettings", autoPlayControllerSettings);
}

MatchContent::MatchContent(const ReadFile& readFile, std::vector<std::string>* unread)
    : BoardContent(readFile, unread) {
    Complaints complaints;
    auto read = [&](const std::string& name, auto& data) {
        // If readFile yields nothing, the data keeps its defaults and no complaint is made here.
        if (auto text = readFile(name)) complaints.Collect(name, [&] { FromJson(ParseJson(*text), data); });
    };
    read("Settings/MatchGameSettings", settings);
    // A later mapping for the same token and score type replaces the earlier one.
    for (auto& token : settings.scoreSettings.tokenActionScores)
        for (auto& mapping : token.scoreMapping) scores[{token.tokenID, mapping.scoreType}] = mapping.scoreValue;

    complaints.Collect(settingsFile, [&] {
        FromJson(ShippedBlock(readFile, "PreGameBoostsSettingsModel"), preGameBoosts, {.anyCase = true});
        preGameBoosts.Prepare();
    });
    complaints.ThrowIfAny();
}

int MatchContent::CoinValueOf(const std::string& boostID) const {
    // In-game boosts come first, so they decide for an id known to both; an unknown id is worth 0.
    if (auto* boost = inGameBoosts.GetData(boostID)) return boost->coinValue;
    auto* boost = preGameBoosts.GetData(boostID);
    return boost ? boost->coinValue : 0;
}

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

namespace {
struct PreGameBoostsSettings {
    std::vector<PreGameBoostEntityData> boostData;
    void Describe(Fields& fields) { fields("boostData", boostData); }
};
}

MatchContent::MatchContent(const ReadFile& readFile, std::vector<std::string>* unread)
    : BoardContent(readFile, unread) {
    Complaints complaints;
    auto read = [&](const std::string& name, auto& data) {
        if (auto text = readFile(name)) complaints.Collect(name, [&] { FromJson(ParseJson(*text), data); });
    };
    read("Settings/MatchGameSettings", settings);
    for (auto& token : settings.scoreSettings.tokenActionScores)
        for (auto& mapping : token.scoreMapping) scores[{token.tokenID, mapping.scoreType}] = mapping.scoreValue;

    PreGameBoostsSettings boosts;
    read("Settings/PreGameBoosts", boosts);
    for (PreGameBoostEntityData& boost : boosts.boostData)
        if (boost.entitySpawnIDs.empty())
            complaints.Add("Settings/PreGameBoosts", boost.preGameBoostID + " has no entitySpawnIDs");
    preGameBoosts = std::move(boosts.boostData);
    std::ranges::stable_sort(preGameBoosts, {}, &PreGameBoostEntityData::priority);
    complaints.ThrowIfAny();
}

int MatchContent::CoinValueOf(const std::string& boostID) const {
    if (auto* boost = inGameBoosts.GetData(boostID)) return boost->coinValue;
    auto boost = std::ranges::find(preGameBoosts, boostID, &PreGameBoostEntityData::preGameBoostID);
    return boost == preGameBoosts.end() ? 0 : boost->coinValue;
}

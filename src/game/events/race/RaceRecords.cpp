#include "RaceRecords.h"

static const JsonStyle storedStyle = {.enumNumbers = true};

Json RaceParticipants::ToJson() const {
    Json byId = Json::object();
    for (const CompetitiveRacePlayerSaveData& racer : *this) byId[racer.Id] = ::ToJson(racer, storedStyle);
    return byId;
}

RaceParticipants RaceParticipants::FromJson(const Json& stored) {
    RaceParticipants racers;
    if (!stored.is_null() && !stored.is_structured()) throw DataError("expected the racers");
    for (const Json& racer : stored) ::FromJson(racer, racers.emplace_back(), storedStyle);
    return racers;
}

void CompetitiveRaceEventSaveData::Describe(Fields& fields) {
    fields("SubmittedScoreToLeaderboard", SubmittedScoreToLeaderboard);
    fields("CurrentRaceIndex", CurrentRaceIndex);
    fields("RaceDataArray", RaceDataArray);
    fields("HasShownEventCompletedPopup", HasShownEventCompletedPopup);
    fields("HasShownRaceCompletedPopup", HasShownRaceCompletedPopup);
    fields("RewardSaveData", RewardSaveData);
    fields("LastShownEntries", LastShownEntries);
    fields("CanBeTerminated", CanBeTerminated);
}

void CompetitiveRaceEventSaveData::LeaveOutWhatIsNoticed(Json& record) {
    for (const char* member : {"LastShownEntries", "HasShownRaceCompletedPopup"}) record.erase(member);
    if (record.contains("RaceDataArray")) record["RaceDataArray"] = record["RaceDataArray"].size();
}

const CompetitiveRaceSaveData* CompetitiveRaceEventSaveData::RaceAt(int index) const {
    const bool isThere = index >= 0 && std::size_t(index) < RaceDataArray.size();
    const CompetitiveRaceSaveData* race = isThere ? &RaceDataArray[std::size_t(index)] : nullptr;
    return race && race->State != CompetitiveRaceState::None ? race : nullptr;
}

bool CompetitiveRaceEventSaveData::HasRaced() const {
    return std::ranges::any_of(RaceDataArray, [](auto& race) { return race.State != CompetitiveRaceState::None; });
}

bool CompetitiveRaceEventSaveData::IsRewardClaimed(int race) const {
    const CompetitiveRaceSaveData* record = RaceAt(race);
    return RewardSaveData.contains(race) || (record && record->IsRewardClaimed == true);
}

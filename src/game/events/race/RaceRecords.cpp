/*
 * Stores the racers of a race and answers what the saved event knows about its races. HowFar turns
 * a race into one number, by which two records of it can be compared.
 */
#include "RaceRecords.h"

static const JsonStyle storedStyle = {.enumNumbers = true};

Json RaceParticipants::ToJson() const {
    Json byId = Json::object();
    for (const CompetitiveRacePlayerSaveData& racer : *this) byId[racer.Id] = ::ToJson(racer, storedStyle);
    return byId;
}

RaceParticipants RaceParticipants::FromJson(const Json& stored) {
    RaceParticipants racers;
    // Null gives no racers. An object and the older list both pass, as the loop reads only the
    // values and ignores the keys.
    if (!stored.is_null() && !stored.is_structured()) throw DataError("expected the racers");
    for (const Json& racer : stored) ::FromJson(racer, racers.emplace_back(), storedStyle);
    return racers;
}

int CompetitiveRaceSaveData::HowFar() const {
    // Leaves room for scores below a million: a win in place 1 gives 1,999,999 and in place 3
    // gives 1,999,997, a loss 1,000,000, and a running race its state's number plus the player's
    // score.
    constexpr int lost = 1'000'000, won = 2 * lost;
    if (State == CompetitiveRaceState::Won) return won - RankWhenRaceWon;
    if (State == CompetitiveRaceState::Lost) return lost;
    const auto own = std::ranges::find(Participants, true, &CompetitiveRacePlayerSaveData::IsCurrentPlayer);
    return int(State) + (own == Participants.end() ? 0 : own->Score.value_or(0));
}

void CompetitiveRaceEventSaveData::List(RecordMembers& members) {
    members.Grows("SubmittedScoreToLeaderboard", SubmittedScoreToLeaderboard);
    members.Grows("CurrentRaceIndex", CurrentRaceIndex);
    members.Furthest("RaceDataArray", RaceDataArray);
    members.Grows("HasShownEventCompletedPopup", HasShownEventCompletedPopup);
    members.Latest("HasShownRaceCompletedPopup", HasShownRaceCompletedPopup);
    members.Grows("RewardSaveData", RewardSaveData);
    members.StaysHere("LastShownEntries", LastShownEntries);
    members.Grows("CanBeTerminated", CanBeTerminated);
}

const CompetitiveRaceSaveData* CompetitiveRaceEventSaveData::RaceAt(int index) const {
    const bool isThere = index >= 0 && std::size_t(index) < RaceDataArray.size();
    const CompetitiveRaceSaveData* race = isThere ? &RaceDataArray[std::size_t(index)] : nullptr;
    // A record without a state counts as missing, so callers need only one check.
    return race && race->State != CompetitiveRaceState::None ? race : nullptr;
}

bool CompetitiveRaceEventSaveData::IsRewardClaimed(int race) const {
    const CompetitiveRaceSaveData* record = RaceAt(race);
    // An old save without the flag compares as false here.
    return RewardSaveData.contains(race) || (record && record->IsRewardClaimed == true);
}

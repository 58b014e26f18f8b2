/*
 * Carries one race from its start to its result. The records, the index and what was last shown
 * lie in the event's save, while the ranked racers are kept only in memory and worked out from the
 * board. Begin opens a record, TakeNewRanks and Update bring in scores, Finish turns the ranking
 * into won or lost, and GoToNext moves the index on. Finish judges by the racers as Update left
 * them, so the ranking must be fresh by then.
 */
#include "PresentRace.h"

#include "CompetitiveRaceEvent.h"
#include "game/framework/Refs.h"
#include "game/save/Player.h"
#include "game/social/SocialServices.h"
#include "game/social/profile/RandomisedNamesConfig.h"

CompetitiveRaceEventSaveData& PresentRace::Saved() const { return event.Saved(); }

int PresentRace::Index() const { return std::max(Saved().CurrentRaceIndex, 0); }

const CompetitiveRaceSaveData* PresentRace::Record() const { return Saved().RaceAt(Index()); }

CompetitiveRaceSaveData* PresentRace::RunningRecord() {
    return IsRunning() ? &Saved().RaceDataArray[std::size_t(Index())] : nullptr;
}

bool PresentRace::IsDecided() const { return Racers::IsDecided(racers, event.RaceGoal()); }

static const Racer* LocalPlayerOf(const std::vector<Racer>& racers) {
    auto own = std::ranges::find(racers, true, &Racer::IsLocalPlayer);
    return own == racers.end() ? nullptr : &*own;
}

int PresentRace::LocalRank() const {
    const Racer* own = LocalPlayerOf(racers);
    return own ? own->Rank : 0;
}

int PresentRace::LocalScore() const {
    const Racer* own = LocalPlayerOf(racers);
    return own ? own->Score : 0;
}

// ---- From its start to the next one ----

void PresentRace::Begin() {
    auto& saved = Saved();
    // The larger of the two keeps the write below in range even if the saved index is past the
    // configured races: 3 races and index 4 give 5 records.
    saved.RaceDataArray.resize(std::size_t(std::max(event.NumberOfRaces(), Index() + 1)));
    saved.RaceDataArray[std::size_t(Index())] = {.RaceIndex = Index(), .State = CompetitiveRaceState::Active};
    saved.LastShownEntries.clear();
    Update();
    // The ranking above used the board at hand; clearing the flag lets the next filled board set
    // the rivals' offsets again.
    hasNewRanks = false;
}

// Those from before the start may be a minute old, and what the others have won meanwhile was not in this race.
void PresentRace::TakeNewRanks() {
    const auto& board = event.Leaderboard->LeaderboardRanksData.scores;
    if (board.empty()) return;  // the request has failed: the next one counts
    // Only a running race uses up the flag, so the offsets are set once after Begin. The flag
    // starts as true, hence a race resumed from the save keeps its offsets, as does a rival who is
    // not on the board.
    if (CompetitiveRaceSaveData* race = RunningRecord(); race && !std::exchange(hasNewRanks, true))
        for (CompetitiveRacePlayerSaveData& rival : race->Participants)
            if (!rival.IsCurrentPlayer)
                rival.ScoreOffset = Racers::PointsOf(rival, board, 0).value_or(rival.ScoreOffset);
    Update();
}

void PresentRace::Update() {
    if (std::exchange(raceOfRacers, Index()) != Index()) racers.clear();  // another device has gone on
    const auto& board = event.Leaderboard->LeaderboardRanksData.scores;
    if (!Record() || board.empty()) return;
    CompetitiveRaceSaveData& race = Saved().RaceDataArray[std::size_t(Index())];
    if (IsRunning()) Racers::AddTo(race, board, event.Collected());
    // The flag holds what IsRunning gave last time. A race that ended on another device is thus
    // ranked one last time, and after that its racers stay as they are, however the board moves
    // on.
    if (std::exchange(areOnTheirWay, IsRunning()) || IsRunning() || racers.empty())  // once more if it ended elsewhere
        racers = Racers::Rank(race, board, event.Collected(), event.RaceGoal(), event.Now().ToEpochSeconds());
    Changed.RaiseGuarded("a race");
}

void PresentRace::Finish() {
    CompetitiveRaceSaveData* race = RunningRecord();
    if (!race) return;
    // Without a local racer both values are 0, which loses against a positive goal. Reaching the
    // goal in fourth place is lost too.
    const bool hasWon = LocalScore() >= event.RaceGoal() && LocalRank() <= 3;
    race->State = hasWon ? CompetitiveRaceState::Won : CompetitiveRaceState::Lost;
    race->RankWhenRaceWon = hasWon ? LocalRank() : 0;
    // Otherwise the next Update would rank once more and could contradict the result noted here.
    areOnTheirWay = false;
    Saved().HasShownRaceCompletedPopup = false;
}

void PresentRace::GoToNext() {
    if (Record()) Saved().CurrentRaceIndex = Index() + 1;
    racers.clear();
}

// ---- What the player has seen of it ----

CompetitiveRaceEventSaveData::Shown PresentRace::LastShown(const Racer& racer) const {
    auto shown = Saved().LastShownEntries.find(racer.PlayerId);
    return shown == Saved().LastShownEntries.end() ? CompetitiveRaceEventSaveData::Shown() : shown->second;
}

void PresentRace::NoteShown() {
    if (racers.empty())
        Log(LogLevel::Error, "[CompetitiveRaceEvent] Failed to update last seen entries as no leaderboard or entires "
                             "are available.");
    for (const Racer& racer : racers) Saved().LastShownEntries[racer.PlayerId] = {racer.Rank, racer.Score};
    // Set even if there were no racers to note, or the result would go on counting as unseen.
    if (!IsRunning()) Saved().HasShownRaceCompletedPopup = true;
}

// ---- For testers ----

void PresentRace::SetScore(const std::string& playerId, int score) {
    CompetitiveRaceSaveData* race = RunningRecord();
    if (!race) return;
    // The offset is the points less the wanted score: 12 points and a score of 5 give 7.
    for (auto& participant : race->Participants)
        if (participant.Id == playerId)
            participant.ScoreOffset =
                Racers::PointsOf(participant, event.Leaderboard->LeaderboardRanksData.scores, event.Collected())
                    .value_or(0)
                - std::clamp(score, 0, event.RaceGoal());
    Update();
    Project().Player->RequestWriteProgressSaveDataToExternal("CompetitiveRaceEvent SetLocalLeaderboardScore",
                                                             {.immediate = true});
}

void PresentRace::BeginAnewAt(int index) {
    Saved() = {};
    Saved().CurrentRaceIndex = std::clamp(index, 0, event.NumberOfRaces() - 1);
    racers.clear();
}

void PresentRace::MakeUp() {
    static constexpr const char* faces[] = {"dog", "fox", "panda", "frog", "rabbit"};
    if (!racers.empty()) return;
    for (int i = 0; i < Racers::count; ++i) {
        const Json profile = {{"display-name", SocialServices::Current().names->GetNameWithSeed(i + 1)},
                              {"icon", faces[i]},
                              {"level", 4 + 7 * i}};
        // The ranks are shifted by one: the local player, made first, is second with two points to
        // go, and the last one made leads with one to go.
        racers.push_back({.PlayerId = std::to_string(i),
                          .IsLocalPlayer = i == 0,
                          .Rank = 1 + (i + 1) % Racers::count,
                          .Score = event.RaceGoal() - (i + 1) % Racers::count - 1,
                          .board = {.playerProfile = profile, .currentPlayer = i == 0}});
    }
}

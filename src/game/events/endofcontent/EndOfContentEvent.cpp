/*
 * Runs the player's side of the league: its cycles, his entry at the barrier, his stages, trophies
 * and hampers. Update starts a cycle and looks for the server's league, LevelWon lets him in or
 * adds trophies, and UpdateEventState ends the cycle at home. Nearly all state is read from and
 * written to the save under the group's id, so the order of writes matters wherever a later step
 * reads an earlier one. Stages and rewards are both derived from the trophy count.
 */
#include "EndOfContentEvent.h"

#include "EndOfContentGMCEvent.h"
#include "game/economy/rewards/RewardManager.h"
#include "game/events/QJEventServiceHelper.h"
#include "game/events/doublereward/DoubleCollectableEvent.h"
#include "game/framework/time/TimeUtils.h"
#include "game/level/LevelServices.h"
#include "game/menu/HomeServices.h"
#include "game/social/profile/PlayerProfileManager.h"

using TimeUtils::GetUtcNow;

static constexpr int mostTrophies = 1'000'000;  // a broken save may have any number

EventProgressModel& EndOfContentEvent::Model() const { return *game.level.player->Model<EventProgressModel>(); }

EndOfContentEvent::EndOfContentEvent(const QJSegmentedEventDefinitionGroup& group, const Surroundings& game)
    : group(group),
      game(game) {
    game.level.remoteSettings.OnRemoteSettingsUpdated.Add(this, &EndOfContentEvent::TakeSettings);
    TakeSettings();
}

void EndOfContentEvent::TakeSettings() {
    rewardSteps = game.level.remoteSettings.GetDataModelCopy<EndOfContentAdRewardSettingsModel>();
}

// ---- Its definition ----

std::unique_ptr<EndOfContentEvent> EndOfContentEvent::Create(const QJSegmentedEventDefinitionGroup& group,
                                                             const Surroundings& game) {
    std::unique_ptr<EndOfContentEvent> event(new EndOfContentEvent(group, game));
    if (const char* complaint = event->ChooseDefinition()) {
        Log(LogLevel::Error, fmt::format("The event {} can't take place: {}", group.id, complaint));
        return nullptr;
    }
    // The flag counts as true where the save lacks it, and Activate writes false, so only a
    // running cycle without the flag gets neighbours. They are built from the definition, which
    // must have been chosen by now.
    if (event->IsSimulated()) event->MakeUpNeighbours();
    return event;
}

// A running cycle keeps the definition with which it began.
const char* EndOfContentEvent::ChooseDefinition() {
    const std::int64_t time = IsActive() ? Stored<std::int64_t>(Keys::Start, -1) : -1;
    auto chosen = std::ranges::find_if(group.segmentedEventDefinitions,
                                       [&](const auto& each) { return each.validationCriteria.IsValid(true, time); });
    if (chosen == group.segmentedEventDefinitions.end()) return "no definition is for this player";
    if (const char* complaint = EndOfContentCycle::ComplaintAbout(chosen->eventDefinition)) return complaint;
    definition = chosen->eventDefinition;
    // The count in the save wins over that of the settings, or each start would give back the
    // repeats already used.
    definition.repeatCount = Stored(Keys::RepeatsLeft, definition.repeatCount);
    return nullptr;
}

// ---- Its cycles ----

EndOfContentCycle EndOfContentEvent::Scheduled() const {
    // With repeats left the clock decides. Without them the start comes from the save, where End
    // has put that of the last cycle, or else from the definition.
    if (definition.repeatCount != 0) return EndOfContentCycle::At(definition, GetUtcNow());
    const auto start = Stored<std::int64_t>(Keys::Start, definition.start);
    return {start, start + EndOfContentCycle::LengthOf(definition)};
}

EndOfContentCycle EndOfContentEvent::Cycle() const {
    // A running cycle keeps its stored start, so it does not slip into the next one when its time
    // runs out before End is called.
    if (!IsActive()) return Scheduled();
    const auto start = Stored<std::int64_t>(Keys::Start, definition.start);
    return {start, start + EndOfContentCycle::LengthOf(definition)};
}

std::int64_t EndOfContentEvent::EndTime() const {
    const std::int64_t end = Cycle().end;
    // A league can shorten the cycle but never lengthen it.
    return IsActive() ? std::min(Stored<std::int64_t>(Keys::End, end), end) : end;
}

Duration EndOfContentEvent::TimeToFinish() const {
    return std::chrono::seconds(std::max<std::int64_t>(EndTime() - GetUtcNow(), 0));
}

bool EndOfContentEvent::IsForThisPlayer() const {
    // An upper limit below 1 means none: level 250 lies within 100 and 0.
    auto isWithin = [](int value, int least, int most) { return value >= least && (most < 1 || value <= most); };
    return isWithin(game.playerLevel(), definition.minPlayerLevel, definition.maxPlayerLevel)
           && isWithin(game.level.player->ReachedLevel(), definition.minProgressLevel, definition.maxProgressLevel);
}

bool EndOfContentEvent::CanActivate() const {
    const std::int64_t now = GetUtcNow();
    return !IsActive() && now >= Stored<std::int64_t>(Keys::CooldownEnd) && Scheduled().Contains(now)
           && IsForThisPlayer();
}

void EndOfContentEvent::Activate() {
    const EndOfContentCycle cycle = Scheduled();
    // An earlier introduction time is kept, so it stays that of the first cycle.
    Store(Keys::IntroductionTime, Stored(Keys::IntroductionTime, cycle.start));
    Store(Keys::Start, cycle.start);
    Store(Keys::End, cycle.end);
    Store(Keys::IsSimulated, false);
    Store(Keys::Active, true);
    // GetBarrier asks Cycle, which reads the start and the active flag stored above, so this must
    // come after them.
    Store(Keys::Barrier, GetBarrier());
    nextStage.reset();
}

void EndOfContentEvent::Update() {
    if (CanActivate()) Activate();
    // Another device may have gone on to the next cycle.
    if (league && league->IsEventEnded() && !league->LiesWithin(Cycle())) league = nullptr;
    if (IsActive() && TimeToFinish() < 1s) ClaimLastRewards();  // before another device's save has the next cycle
    // While the event is hidden this returns too, so the search for a league begins only after
    // home has shown that he is in.
    if (!IsVisible() || IsSimulated()) return;
    if (!league) FindLeague();
    if (league) Store(Keys::End, league->EndTime.ToEpochSeconds());
}

bool EndOfContentEvent::CanEnd() const {
    // Seconds are whole here, so this means that no time is left. The end waits while he furnishes
    // or plays the side map.
    return IsActive() && TimeToFinish() < 1s && !game.level.home->IsFurnishing() && !game.level.IsPlayingSideMap();
}

bool EndOfContentEvent::UpdateEventState() {
    // Cleared before End, because ClaimLastRewards looks for a finished league only when the event
    // is visible.
    hidden = false;
    if (!CanEnd()) return false;
    End();
    return true;
}

// Hampers that he has not opened by then wait with the gifts of the levels.
void EndOfContentEvent::ClaimLastRewards() {
    constexpr int most = 200;  // a broken save may have any number of trophies: what is left then counts as paid
    // FindLeague takes only running leagues, so one that finished while the player was away is
    // looked up here.
    if (!league && IsVisible() && !IsSimulated()) league = LeagueOfCycle(/*isOver=*/true);
    // Without the league GetProgress falls back to his own count. If the league has 0 and the save
    // has 30, he is paid for 30.
    if (league && league->Collected() < OwnTrophies()) league = nullptr;  // it has never heard of them
    // A failed claim leaves the mark where it is, so that hamper is not written off here.
    for (int count = 0; count < most && CanClaimProgressReward(); ++count)
        if (!ClaimReward()) return;
    if (CanClaimProgressReward()) MarkPaid(GetProgress());
}

void EndOfContentEvent::End() {
    // Read while the cycle is still active; afterwards Cycle would give the scheduled one.
    const std::int64_t end = Cycle().end;
    // Must come before the progress and the mark are set to 0, since both decide what is still
    // owed.
    ClaimLastRewards();
    if (IsSimulated() && GetProgress() > 0) {
        EventLeaderboard result = GetLeaderboard();
        result.Definition.start = int(Cycle().start);  // of all its cycles it is this one whose prize is paid once
        Model().AddLeaderboardResult(std::move(result));
    }
    neighbours.clear();
    league = nullptr;
    levels.reset();
    nextStage.reset();
    isNew = false;
    winOffset = 0;
    for (const char* flag : {Keys::Active, Keys::Visible, Keys::NeedsIntro, Keys::NeedsWelcome}) Store(flag, false);
    Store(Keys::ProgressAtLastReward, 0);
    if (OwnTrophies() != 0) Model().SetProgress(group.id, 0);
    (void)ChooseDefinition();  // where none fits any more, the last one goes on
    if (definition.repeatCount != 0) {
        const std::int64_t cooldownEnd = end + std::max<std::int64_t>(definition.cooldown, 0);
        // A league may end before its cycle, which must not come again as the last repeat.
        Store(Keys::Start, EndOfContentCycle::At(definition, std::max(GetUtcNow(), cooldownEnd) + 1).start);
        // A negative count is never lowered and so repeats without end. When 1 becomes 0,
        // Scheduled reads the start stored above instead of asking the clock.
        if (definition.repeatCount > 0) Store(Keys::RepeatsLeft, --definition.repeatCount);
        Store(Keys::CooldownEnd, cooldownEnd);
        // Where cycles touch and there is no cooldown, the next one can begin at once.
        Update();
    }
    game.level.levels.SetLevelIndex(game.level.player->LevelToPlay());
}

bool EndOfContentEvent::ShowUnlockSoon() const {
    const int step = definition.eocAutoLevelBarrierIncrease, count = game.level.levels.GetLevelCount();
    const int missing = GetBarrier() - count;
    if (IsVisible() || step <= 0 || missing <= 0 || !Stored<std::int64_t>(Keys::IntroductionTime)) return false;
    // Goes back from the barrier in whole steps until it is no higher than the last level. With
    // barrier 1030, 1000 levels and step 20, 30 are missing, which makes two steps, so it shows to
    // players beyond level 990.
    return game.level.player->ReachedLevel() > count + missing - (missing + step - 1) / step * step;
}

// ---- The barrier ----

int EndOfContentEvent::GetBarrier() const {
    // Each cycle since the first raises the barrier by one step: base 1000, step 20 and three
    // cycles give 1060. Without a distance between cycles it stays put, which also avoids a
    // division by zero, and a start before the first cycle counts as 0.
    const std::int64_t cycles =
        definition.repeatTime > 0 ? (Cycle().start - definition.cycleStart) / definition.repeatTime : 0;
    return Stored<int>(Keys::BarrierOffset) + definition.eocLevelBarrier
           + definition.eocAutoLevelBarrierIncrease * int(std::max<std::int64_t>(cycles, 0));
}

void EndOfContentEvent::ChangeBarrier(int by) {
    // Stored first, because GetBarrier reads the offset. The levels were built for the old barrier
    // and are made anew when next needed.
    Store(Keys::BarrierOffset, Stored<int>(Keys::BarrierOffset) + by);
    Store(Keys::Barrier, GetBarrier());
    levels.reset();
}

// ---- In a level ----

void EndOfContentEvent::LevelEntered() {
    winOffset = 0;
    isNew = false;
}

void EndOfContentEvent::LevelWon() {
    // The win changes the number of stages won, so StageToPlay must choose again.
    nextStage.reset();
    // The win that lets him in brings no trophies; those start with the first stage.
    if (!IsVisible()) return TrySetVisible();
    // Lets home show the stage just won before the next one, and marks the trophies of this win as
    // not yet shown.
    winOffset = -1;
    // His own count goes into the save even when there is a league, which may be found only later.
    Model().SetProgress(group.id, float(OwnTrophies() + definition.scorePerAction));
    if (league) league->AddProgress(definition.scorePerAction);
}

void EndOfContentEvent::TrySetVisible() {
    // While the event is hidden he is already in, and a second SetVisible would set his progress
    // back.
    if (IsActive() && !hidden && game.level.player->ReachedLevel() >= GetBarrier()) SetVisible();
}

void EndOfContentEvent::SetVisible() {
    // `hidden` is not saved, so after a restart he counts as visible without waiting for home.
    hidden = isNew = true;
    winOffset = 0;
    Model().SetProgress(group.id, 0);
    Store(Keys::ProgressAtLastReward, 0);
    Store(Keys::NeedsIntro, true);
    Store(Keys::NeedsWelcome, true);
    Store(Keys::Visible, true);
}

// The cycle is one of his own, so that it holds any league that he has just begun.
void EndOfContentEvent::BeginForTesters() {
    constexpr int before = 3600;
    league = nullptr;
    levels.reset();
    Activate();
    Store(Keys::Start, GetUtcNow() - before);
    // Cycle now works from the start written just above, so the two lines can't be swapped.
    Store(Keys::End, Cycle().end);
    SetVisible();
}

// ---- Its stages ----

std::optional<int> EndOfContentEvent::GetLevelNumber(bool useWinOffset) const {
    if (!IsVisible()) return std::nullopt;
    // Stages count from 1. With 10 trophies a stage, 30 trophies mean stage 4, or stage 3 with the
    // offset of a fresh win.
    return std::max(StagesWon() + 1 + (useWinOffset ? winOffset : 0), 1);
}

// The mode lasts in the save, but the difficulties come with the league. Until it is found there
// is no rhythm, even for a player whose mode asks for one.
const EndOfContentEventData* EndOfContentEvent::Rhythm() const {
    const bool isAsked =
        Model().TryGetMetadata<EocShuffleMode>(group.id, Keys::ShuffleMode) == EocShuffleMode::SawtoothRandom;
    return isAsked && league && !league->EventData().loopingLevelsDifficulties.empty() ? &league->EventData() : nullptr;
}

std::optional<ReplayLevels::Stage> EndOfContentEvent::StageToPlay() {
    if (!IsVisible()) return std::nullopt;
    if (!levels) levels.emplace(definition, GetBarrier(), game.level.levels.Library(), Cycle().start, Rhythm());
    // The choice is kept until a win or a new cycle clears it, so a stage played again is the same
    // one.
    if (!nextStage) nextStage = levels->At(StagesWon());
    return nextStage;
}

// ---- The league ----

Ref<EndOfContentGMCEvent> EndOfContentEvent::LeagueOfCycle(bool isOver) const {
    // Both a league's state and its times must fit, so that one from another cycle is never taken.
    const EndOfContentCycle cycle = Cycle();
    for (const auto& event : game.leagues.GetAllEvents())
        if (auto found = event.As<EndOfContentGMCEvent>();
            found && found->IsEventEnded() == isOver && found->LiesWithin(cycle))
            return found;
    return nullptr;
}

void EndOfContentEvent::FindLeague() {
    league = LeagueOfCycle(/*isOver=*/false);
    if (!league) return;
    levels.reset();  // it may bring a rhythm of its own
    // LevelWon tells the league only of wins after it was found, so the count so far is handed
    // over here.
    league->AddMissingTrophies(OwnTrophies());
    if (const auto mode = league->EventData().ShuffleMode;
        Model().TryGetMetadata<EocShuffleMode>(group.id, Keys::ShuffleMode) != mode)
        Model().SetMetadata(group.id, Keys::ShuffleMode, mode);
}

void EndOfContentEvent::MakeUpNeighbours() {
    int seed = Stored<int>(Keys::Seed);
    // The seed is saved so that each start draws from the same sequence. 0 stands for no seed yet,
    // so a new one is at least 1.
    if (seed == 0) Store(Keys::Seed, seed = std::max(RandomNumberProvider().Next(), 1));
    RandomNumberProvider random(seed);
    neighbours.clear();
    for (EventBot& bot : EventBotBuilder::CreateBots(definition, random)) neighbours.push_back({{}, std::move(bot)});
    for (Neighbour& neighbour : neighbours)
        neighbour.profile = game.profiles.GetRandomServerPlayerProfile(random.Next(INT_MAX));
}

// Of players with equal trophies the neighbours come first.
EventLeaderboard EndOfContentEvent::GetLeaderboard() const {
    EventLeaderboard board = {.Definition = definition};
    const std::int64_t now = GetUtcNow(), start = Cycle().start;
    for (const Neighbour& neighbour : neighbours)
        board.Players.push_back({neighbour.profile, neighbour.bot.ScoreAt(now, start, definition.scorePerAction)});
    // He is added last and the sort is stable, which puts him behind neighbours with the same
    // score.
    board.Players.push_back({game.profiles.Profile(), GetProgress()});
    std::ranges::stable_sort(board.Players, std::greater(), &EventPlayer::CurrentScore);
    return board;
}

int EndOfContentEvent::Rank() const {
    if (GetProgress() == 0) return 0;
    // Before the league is found the place is unknown, and RankText then shows nothing.
    if (!IsSimulated()) return league ? league->Place() : 0;
    const EventLeaderboard board = GetLeaderboard();
    auto isOwn = [&](const EventPlayer& player) { return player.Profile.gmId == game.profiles.Profile().gmId; };
    // GetLeaderboard always adds him, so the search finds an entry; with two players ahead the
    // result is 3.
    return int(std::ranges::find_if(board.Players, isOwn) - board.Players.begin()) + 1;
}

std::string EndOfContentEvent::RankText() const {
    if (GetProgress() < 1) return isNew ? "Info[New]" : "";
    return Rank() > 0 ? fmt::format("#{}", Rank()) : "";
}

// ---- Trophies ----

int EndOfContentEvent::OwnTrophies() const {
    // Limited before the conversion, because a float too large for an int has no defined result. A
    // negative value or one that is no number fails the comparison and gives 0.
    const float stored = Model().GetProgress(group.id).value_or(0);
    return stored > 0 ? int(std::nearbyint(std::min(stored, float(mostTrophies)))) : 0;
}

int EndOfContentEvent::GetProgress() const {
    // Once there is a league its count decides, even where it differs from that in the save.
    return league ? std::min(league->Collected(), mostTrophies) : OwnTrophies();
}

std::optional<int> EndOfContentEvent::TryGetWonTrophies() const {
    // The offset is -1 after a win, which gives the trophies of one stage, and 0 once they have
    // been shown.
    const int trophies = definition.scorePerAction * -winOffset;
    if (!IsVisible() || trophies <= 0) return std::nullopt;
    return MultiplyEventCurrencyIfNeeded(game.leagues, GMCEventType::EndOfContentGMCEvent, trophies);
}

std::optional<EndOfContentEvent::RewardStep> EndOfContentEvent::NextReward() const {
    // Works from what has been paid, not from what he has, so steps he has passed still come one
    // after the other.
    const int claimed = std::clamp(Stored<int>(Keys::ProgressAtLastReward), 0, mostTrophies);
    RewardStep step;
    for (int threshold : rewardSteps.trophyRequirements) {
        // Each step starts where the last one stopped: with 10, 30 and 60, and 30 paid, this gives
        // 30 to 60.
        step = {step.to, threshold};
        if (threshold > claimed) return step;
    }
    // An empty list has length 0 and ends here, before the division.
    const int length = step.to - step.from;
    if (!rewardSteps.loopTopTier || length <= 0) return std::nullopt;
    // Repeats the last step above the top. With 10, 30 and 60 its length is 30, so 100 paid gives
    // 90 to 120.
    const int from = step.to + (claimed - step.to) / length * length;
    return RewardStep{from, from + length};
}

float EndOfContentEvent::GetNormalisedProgress(bool withoutNewTrophies) const {
    const std::optional<RewardStep> next = NextReward();
    if (!next || next->to < 1) return 0;
    // Leaving out the new trophies gives the state before the win, from which a bar can grow.
    // Within the step 30 to 60, 45 gives 0.5.
    const int shown = GetProgress() - (withoutNewTrophies ? TryGetWonTrophies().value_or(0) : 0);
    return std::clamp(float(shown - next->from) / float(next->to - next->from), 0.0f, 1.0f);
}

// The mark and the reward go into the same save.  Who has passed several steps gets the hamper of each.
std::optional<int> EndOfContentEvent::ClaimReward() {
    if (!CanClaimProgressReward()) return std::nullopt;
    const int step = NextReward()->to;
    // Names the cycle and the step, so the same hamper has the same reason on each device and can
    // be recognised as given.
    const std::string reason = fmt::format("chef-league:{}:{}", Cycle().start, step);
    auto reward = game.rewards.CreateReward(RewardType::eLevelReward, game.level.player->ReachedLevel(),
                                            {.takeOwnership = true, .reason = reason});
    // Neither made now nor given before: the mark stays, and the step can be claimed again.
    if (!reward && !game.rewards.WasGivenFor(reason)) return std::nullopt;
    // Must come before the call below, which would otherwise meet the same step again.
    MarkPaid(step);
    return reward ? reward : ClaimReward();  // another device has given this one
}

void EndOfContentEvent::MarkPaid(int trophies) {
    Store(Keys::ProgressAtLastReward, trophies);
    game.level.player->RequestWriteProgressSaveDataToExternal("Chef League",
                                                              {.immediate = true, .forceOfflineSave = true});
}

bool EndOfContentEvent::CanClaimProgressReward() const {
    const std::optional<RewardStep> next = NextReward();
    return next && next->to >= 1 && GetProgress() >= next->to;
}

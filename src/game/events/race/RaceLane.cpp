/*
 * Shows one racer's lane and plays his way from the score the player last saw to the present one.
 * Setup places the donkey at the old score; GoTo takes the new one and starts the level-up
 * animation, whose end calls StartDonkeyMoving. Update then moves the donkey until Arrive, which
 * either lets it idle or, at the goal, has it removed so that FinishTrack can show the chest. The
 * lane keeps a pointer to the event and reads pictures and prizes through it later, so the event
 * must outlive the lane.
 */
#include "RaceLane.h"

#include "engine/Engine.h"
#include "game/events/popups/EventPicture.h"
#include "game/events/rewards/EventRewards.h"
#include "game/framework/widgets/AvatarView.h"
#include "game/framework/widgets/RankView.h"

// ---- The racer ----

void CompetitiveRaceEventDonkeyView::Setup(bool isCurrentPlayer, const std::string& playerId, Color laneColor) {
    redSaddle->SetActive(isCurrentPlayer);
    blueSaddle->SetActive(!isCurrentPlayer);
    cloth->color = laneColor;
    // Seeding by the player's id gives the donkeys idle moves of their own. Setting the lowest bit
    // keeps the seed from being 0: a hash of 0 becomes 1, and one of 6 becomes 7.
    random = RandomNumberProvider(std::int64_t(std::hash<std::string>()(playerId) | 1));
}

void CompetitiveRaceEventDonkeyView::DonkeyIdleRandomizer() {
    // A draw below 30 nods, one from 30 to 59 hops, and a higher one triggers nothing.
    const int drawn = random.Next(100);
    if (drawn < 60) animator->SetTrigger(drawn < 30 ? "Nod" : "Hop");
}

// Some of the names given here and in the lane's own Describe differ from their members, such as
// laneReward for reward, so renaming a member does not call for a new name.
void CompetitiveRaceEventDonkeyView::Describe(Fields& fields) {
    fields("redSaddle", redSaddle).Required();
    fields("blueSaddle", blueSaddle).Required();
    fields("dust", dust).Required();
    fields("cloth", cloth).Required();
    fields("scoreText", scoreText).Required();
    fields.Operation("OnLevelUp", &CompetitiveRaceEventDonkeyView::OnLevelUp).Required();
    fields.Operation("OnFinishedLevelUp", &CompetitiveRaceEventDonkeyView::OnFinishedLevelUp).Required();
    fields.Operation("OnRemoveDonkeyApex", &CompetitiveRaceEventDonkeyView::OnRemoveDonkeyApex).Required();
    fields.Operation("OnRemoveDonkey", &CompetitiveRaceEventDonkeyView::OnRemoveDonkey).Required();
    fields.Operation("DonkeyIdleRandomizer", &CompetitiveRaceEventDonkeyView::DonkeyIdleRandomizer).Required();
}

// ---- His lane ----

void CompetitiveRaceLeaderboardEntry::Setup(const CompetitiveRaceEvent& event, const Racer& racer,
                                            const RankView::Entry& row) {
    race = &event;
    userName->text = row.name;
    clanName->text = row.detail;
    actions = row.actions;
    avatar->Show(row.face, row.level);
    const bool isOwn = racer.IsLocalPlayer;
    ShowEventPicture(*backgroundImage,
                     event.Picture(isOwn ? "RacePanelPlayerBackImageRel" : "RacePanelOpponentBackImageRel"));
    ShowEventPicture(*frameImage,
                     event.Picture(isOwn ? "RacePanelPlayerFrameImageRel" : "RacePanelOpponentFrameImageRel"));
    // The lane starts from what the player has seen, not from the racer's present score and rank;
    // GoTo needs that gap to have something to animate.
    const auto shown = event.Race.LastShown(racer);
    goal = event.RaceGoal();
    score = shown.Score;
    rank = lastSeenRank = shown.Rank;
    donkey = LoadScreen<CompetitiveRaceEventDonkeyView>(event.DonkeyPath(), donkeyRoot.Get());
    donkey->Setup(racer.IsLocalPlayer, racer.PlayerId, trail->color);
    donkey->SetScoreText(score);
    donkey->SetDustActive(false);
    // The score is read when the animation calls back, so the text shows the one that GoTo has set
    // by then.
    donkey->OnLevelUpAction.Add(this, [this] { donkey->SetScoreText(score); });
    donkey->OnFinishedLevelUpAction.Add(this, &CompetitiveRaceLeaderboardEntry::StartDonkeyMoving);
    donkey->OnRemoveDonkeyApexAction.Add(this, [this] {
        finishLine->SetActive(true);
        Engine::Current().sounds.Play("ui/race_finish");
    });
    donkey->OnRemoveDonkeyAction.Add(this, &CompetitiveRaceLeaderboardEntry::FinishTrack);
    reward->SetActive(false);
    finishLine->SetActive(false);
    // A share of the track: 4 points of 10 put the donkey at 0.4.
    position = float(score) / float(goal);
    static constexpr const char* held[] = {"CompetitiveRaceEvent_PlayerGoldIdle",
                                           "CompetitiveRaceEvent_PlayerSilverIdle",
                                           "CompetitiveRaceEvent_PlayerBronzeIdle"};
    // The player has seen this medal before, so it is shown at rest without its entrance. Rank 0,
    // for a racer not shown yet, has none.
    if (rank >= 1 && rank <= 3) medal->Play(held[rank - 1]);
    // He had already arrived when last seen, so the chest comes without a run. This must follow
    // the lines that hide the reward, or they would hide it again.
    if (score >= goal) FinishTrack();
}

// Returns true only if a new run has begun, and that run ends with one OnFinishAnimationAction. A
// new score during a run changes its destination but gives false, so a caller that counts runs
// does not wait for two ends.
bool CompetitiveRaceLeaderboardEntry::GoTo(const Racer& racer) {
    const int before = std::exchange(rank, racer.Rank);
    // A chest already on show depends on the rank, so it is filled again, or hidden if the racer
    // has dropped out of the first three.
    if (before != rank && reward->IsActiveSelf()) FillPrizes();
    if (racer.Score == score) return false;
    score = racer.Score;
    if (isMoving) StartDonkeyMoving();  // he runs on to there
    if (std::exchange(isRunning, true)) return false;
    donkey->PlayLevelUpAnimation();
    return true;
}

// The bubble would hide those who still run.
void CompetitiveRaceLeaderboardEntry::OnEntryPressed() {
    const auto lanes = Object().Parent()->GetAll<CompetitiveRaceLeaderboardEntry>();
    // isRunning is set from GoTo on, so it also covers the level-up animation before the donkey
    // moves.
    const bool isAnyRunning = std::ranges::any_of(lanes, [](const auto& lane) { return lane->isRunning; });
    if (!isAnyRunning && !actions.empty()) ActionTooltip::Offer(Object(), actions);
}

void CompetitiveRaceLeaderboardEntry::StartDonkeyMoving() {
    donkey->SetScoreText(score);
    donkey->SetDustActive(true);
    Engine::Current().sounds.Play("ui/race_gallop");
    isMoving = true;
    destination = float(score) / float(goal);
}

void CompetitiveRaceLeaderboardEntry::Update(float seconds) {
    if (isMoving) {
        const float step = seconds * speedFactor;
        // The clamp yields the destination itself once it is within one step, so the exact
        // comparison below does come true. From 0.4 to 0.5 with steps of 0.03 the donkey passes
        // 0.43, 0.46 and 0.49 and then stands at 0.5.
        position = std::clamp(destination, position - step, position + step);
        if (position == destination) Arrive();
    }
    // Done even while he stands, so that donkey and trail follow a change in the track's size.
    donkeyRoot->x = position * track->Size().x;
    trail->Object().width = donkeyRoot->x - trail->Object().x;
}

void CompetitiveRaceLeaderboardEntry::Arrive() {
    // Cleared before the action is raised, so that a listener may call GoTo and start the next
    // run.
    isRunning = isMoving = false;
    donkey->SetDustActive(false);
    donkey->TriggerAnimation(score < goal ? "Move2Idle" : "RemoveDonkey");
    OnFinishAnimationAction.Raise();
}

void CompetitiveRaceLeaderboardEntry::UpdateMedal() {
    static constexpr const char* entrances[] = {"AddGold", "AddSilver", "AddBronze"};
    // Does nothing if the rank is the one last shown. From 2 to 1 silver goes and gold comes; from
    // 3 to 4 the medal only goes.
    if (std::exchange(lastSeenRank, rank) == rank) return;
    medal->SetTrigger("RemoveMedal");
    if (rank >= 1 && rank <= 3) medal->SetTrigger(entrances[rank - 1]);
}

void CompetitiveRaceLeaderboardEntry::FinishTrack() {
    donkeyRoot->SetActive(false);
    FillPrizes();
    // FillPrizes leaves the reward hidden from fourth place down, and then there is nothing to
    // play.
    if (reward->IsActiveSelf()) reward->Get<Animator>()->Play("Appear");
}

void CompetitiveRaceLeaderboardEntry::FillPrizes() {
    static constexpr const char* chests[] = {"RaceGoldChestIconImageRel", "RaceSilverChestIconImageRel",
                                             "RaceBronzeChestIconImageRel"};
    const bool hasWon = race && rank >= 1 && rank <= 3;
    reward->SetActive(hasWon);
    if (!hasWon) return;
    ShowEventPicture(*chest, race->Picture(chests[rank - 1]));
    // The rank can change while the chest is on show, and without this the prizes of both places
    // would pile up.
    for (const auto& former : prizes->Children()) former->Destroy();
    // PrizeAt goes by the event's current race index, so the lane must be filled before the event
    // moves on to the next race.
    for (const RewardPayout& payout : PayoutsOf(race->PrizeAt(rank)))
        prizeTemplate.Create(*prizes)->Show(payout.name, payout.quantity);
}

void CompetitiveRaceLeaderboardEntry::Describe(Fields& fields) {
    fields("laneAvatar", avatar).Required();
    fields("userName", userName).Required();
    fields("clanName", clanName).Required();
    fields("backgroundImage", backgroundImage).Required();
    fields("frameImage", frameImage).Required();
    fields("laneReward", reward).Required();
    fields("laneChest", chest).Required();
    fields("lanePrizes", prizes).Required();
    fields("prizeTemplate", prizeTemplate).Required();
    fields("track", track).Required();
    fields("donkeyRoot", donkeyRoot).Required();
    fields("trail", trail).Required();
    fields("finishLine", finishLine).Required();
    fields("medal", medal).Required();
    fields("speedFactor", speedFactor);
    fields.Operation("OnEntryPressed", &CompetitiveRaceLeaderboardEntry::OnEntryPressed).Required();
}

/*
 * Runs an event in which the player races a group of others for points, race after race, with a
 * prize by place. States drives it: early registration if there is time, then loading and
 * registering, then a round from Active through Racing and RewardToClaim back to Active, until
 * HasCompleted finds nothing left to run or claim. Board reports ranks and Race takes them over,
 * while Saved() keeps the results, from which the chests and the medallion's picture are worked
 * out. Races count from 0 here, but from 1 in the rules of the event's rewards.
 */
#include "CompetitiveRaceEvent.h"

#include "RacePopups.h"
#include "engine/Engine.h"
#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/events/home/MedallionFace.h"
#include "game/events/popups/BaseEventMetaInfo.h"
#include "game/events/rewards/EventRewardFlow.h"
#include "game/events/rewards/EventRewards.h"
#include "game/framework/Refs.h"
#include "game/framework/application/IDeferredConnector.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/match/LevelAccountData.h"
#include "game/menu/AdPlacements.h"
#include "game/save/Player.h"
#include "game/social/leaderboards/BoardRows.h"

// Early registration closes this long before the start. With a start at 12:00 it is possible until
// 11:45, and from 11:45 to 12:00 the event is migrating.
static constexpr Duration migrationBeforeStart = 15min;
static constexpr auto points = GmcEventCollectibleType::CompetitiveRacePoints;

EventKeys CompetitiveRaceEvent::Keys() const {
    using enum EventKey::Kind;
    static constexpr EventKey keys[] = {
        {"startsInLabelRel", Text},
        {"endsInLabelRel", Text},
        {"endedLabelRel", Text},
        {"eventTitleLabelRel", Text},
        {"startDescLabelRel", Text},
        {"startDescNewRaceLabelRel", Text},
        {"raceDescLabelRel", Text},
        {"raceEndedLabelRel", Text},
        {"raceWonLabelRel", Text},
        {"raceLostLabelRel", Text},
        {"raceInfoLabelRel", Text},
        {"raceErrorTitleLabelRel", Text},
        {"raceErrorDescLabelRel", Text},
        {"offlineTitleLabelRel", Text},
        {"offlineDescLabelRel", Text},
        {"offlineDescParticipatingLabelRel", Text},
        {"HamperBronzeFileNameRel", Name},
        {"HamperSilverFileNameRel", Name},
        {"HamperGoldFileNameRel", Name},
        {"DonkeyCharacterFileNameRel", Name},
        {"MaxNumberOfRacesRel", Number},
        {"MinEventTimeRemainingForAnotherRaceSecondsRel", Number},
        {"RaceGoalRel", Number},
        {"MedallionBackgroundImageRel", Picture},
        {"MedallionInactiveImageRel", Picture},
        {"MedallionActiveImageRel", Picture},
        {"MedallionRaceActiveImageRel", Picture},
        {"MedallionCompleteImageRel", Picture},
        {"MedallionPositionBgImageRel", Picture, {66, 66, 66, 66}},
        {"MedallionChestBronzeImageRel", Picture},
        {"MedallionChestSilverImageRel", Picture},
        {"MedallionChestGoldImageRel", Picture},
        {"StartPopupChestImageRel", Picture},
        {"StartPopupDonkey01ImageRel", Picture},
        {"StartPopupDonkey02ImageRel", Picture},
        {"StartPopupDonkey03ImageRel", Picture},
        {"StartPopupZorbelImageRel", Picture},
        {"StartPopupDonkeyBlurImageRel", Picture},
        {"StartPopupBackgroundImageRel", Picture, {126, 86, 126, 86}},
        {"StartPopupTitleBannerImageRel", Picture},
        {"RacePopupTitleBannerImageRel", Picture},
        {"RacePopupTitlePanelImageRel", Picture, {160, 295, 160, 166}},
        {"RacePanelPlayerFrameImageRel", Picture, {180, 62, 40, 62}},
        {"RacePanelPlayerBackImageRel", Picture, {200, 62, 60, 62}},
        {"RacePanelOpponentFrameImageRel", Picture, {180, 62, 40, 62}},
        {"RacePanelOpponentBackImageRel", Picture, {200, 62, 60, 62}},
        {"RaceRunnerUpRewardBgImageRel", Picture},
        {"RaceBronzeChestIconImageRel", Picture},
        {"RaceSilverChestIconImageRel", Picture},
        {"RaceGoldChestIconImageRel", Picture},
        {"RaceProgressHeraldImageRel", Picture},
        {"RaceOverHeraldImageRel", Picture},
        {"RewardPopupBackgroundImageRel", Picture},
        {"EventEndedImageRel", Picture},
        {"ErrorPopupIconImageRel", Picture},
        {"CollectableIconImageRel", Picture},
        {"CollectableIconGlyphmeshImageRel", Picture},
    };
    return keys;
}

CompetitiveRaceEvent::CompetitiveRaceEvent(EventService& service, const EventSurroundings& game)
    : SharedEvent(service, game) {
    Board.Changed.Add(this, [this] { Race.TakeNewRanks(); });
}

EventBundles CompetitiveRaceEvent::AssetBundles() const {
    // An event that names no racer asks for no bundle, rather than for one called "RaceEvent_"
    // alone; DonkeyPath has a classic figure to fall back on.
    const std::string racer = Name("DonkeyCharacterFileNameRel");
    return {.essential = racer.empty() ? std::vector<std::string>() : std::vector{"RaceEvent_" + racer},
            .optional = HampersIn({"HamperBronzeFileNameRel", "HamperSilverFileNameRel", "HamperGoldFileNameRel"})};
}

std::string CompetitiveRaceEvent::DonkeyPath() const {
    const std::string path = fmt::format("Events/RaceEvent/{}/Donkey", Name("DonkeyCharacterFileNameRel"));
    return Engine::Current().resources.Find(path, ".xml") ? path : "Events/RaceEvent/Classic/Donkey";
}

// Numbers from outside must leave something to play.
void CompetitiveRaceEvent::OnDataUpdated() {
    const int races = int(Number("MaxNumberOfRacesRel"));
    // Tested before the resize, where a negative number would turn into a huge size. 0 or 101
    // races are turned away, 1 to 100 pass.
    if (RaceGoal() < 1 || races < 1 || races > 100) throw DataError("nobody can run such a race");
    prizes.resize(std::size_t(races));
    // Here race counts from 1, as the rules do, while prizes is indexed from 0: the rewards for
    // race 1 go to prizes[0].
    for (int race = 1; RankRewards & prize : prizes) {
        auto isOfRace = [this, race](const EventReward& reward) {
            // A reward belongs to a race if none of its goals speaks against it. A goal does so
            // only if its first rule is a "race-index" that does not hold; rewards without goals
            // or without such a rule count for every race.
            return std::ranges::all_of(Progress.GetGoals(reward), [&](const Goal& goal) {
                return goal.rules.empty() || goal.rules.front().type != "race-index"
                       || goal.rules.front().Holds(race, Progress.TryGetRuleValue(goal.rules.front()).value_or(0));
            });
        };
        prize.Read(Progress, {.lastPlace = 4, .isWanted = isOfRace, .placeRule = "leaderboard-position"});
        ++race;
    }
}

// ---- Its life ----

std::vector<FSMState> CompetitiveRaceEvent::States() {
    using enum EventStateCategory;
    using Self = CompetitiveRaceEvent;
    const auto hasBegun = When(&Self::HasBegun), isMigrating = When(&Self::IsMigrating), isOver = When(&Self::IsOver);
    auto registers = [this] { Board.Register(); };
    // Active, Racing and RewardToClaim form a loop, and none of their rows leads out on isOver.
    // The end of the event shows up through IsTooLateForAnother, which lets HasCompleted become
    // true once nothing is unclaimed, so the clock does not cut off a prize that was won.
    return {
        {EventStates::PreAnnouncement,
         Loading,
         {{EventStates::Terminated, When(&Self::IsMissed)},
          {EventStates::Loading, hasBegun},
          {RaceStates::Migration, isMigrating},
          {RaceStates::PreRegister, When(&Self::CanPreRegister)}}},
        {RaceStates::PreRegister,
         Loading,
         {{RaceStates::Migration, isMigrating},
          {EventStates::Loading, hasBegun},
          {RaceStates::Recording, When(&Self::IsPreRegistered)}},
         {},
         registers},
        {RaceStates::Recording, Active, {{RaceStates::Migration, isMigrating}, {EventStates::Loading, hasBegun}}},
        {RaceStates::Migration, Loading, {{EventStates::Loading, hasBegun}}},
        {EventStates::Loading,
         Loading,
         {{RaceStates::Connecting, When(&Self::CanRegister)}, {EventStates::Terminated, isOver}}},
        {RaceStates::Connecting,
         Active,
         {{RaceStates::Registering, When(&Self::IsConnected)}, {EventStates::Terminated, isOver}}},
        {RaceStates::Registering,
         Active,
         {{EventStates::Active, When(&Self::IsRegistered)}, {EventStates::Terminated, isOver}},
         {},
         registers},
        {EventStates::Active,
         Active,
         {{RaceStates::RewardToClaim, When(&Self::HasResultToShow)},
          {RaceStates::Racing, [this] { return Race.IsRunning(); }},
          {EventStates::Complete, When(&Self::HasCompleted)}},
         [this] { PassFinishedRace(); }},
        {RaceStates::Racing,
         Active,
         {{EventStates::Active, When(&Self::HasNoRace)}, {RaceStates::RewardToClaim, When(&Self::IsRaceEnded)}},
         [this] { EnterRace(); },
         {},
         [this] { Race.Finish(); }},
        {RaceStates::RewardToClaim,
         Active,
         {{EventStates::Active, When(&Self::IsResultSeen)}},
         [this] { Race.Update(); }},
        {EventStates::Complete, Ending, {{RaceStates::AllDone, When(&Self::IsAllShown)}}},
        {RaceStates::AllDone, Active, {{EventStates::Ending, isOver}}},
        {EventStates::Ending, Ending, {{EventStates::Terminated, isOver}}, [this] { Inbox.ConsumeAllNotifications(); }},
        {EventStates::Terminated, Terminated, {}, [this] { Saved().CanBeTerminated = true; }},
    };
}

// Also after the end: in a run that begins then, the way to an unclaimed chest leads past the ranks.
void CompetitiveRaceEvent::OnUpdate() {
    if (!IsInState(EventStates::Terminated)) Board.Update();
}

// In these states it works without being seen.
bool CompetitiveRaceEvent::IsVisible() const {
    return HasReachedVisibilityLevel() && !IsInState(RaceStates::Recording) && !IsInState(RaceStates::AllDone);
}

bool CompetitiveRaceEvent::IsMigrating() const {
    // Includes its first moment and excludes the start itself. CanPreRegister uses the same border
    // from the other side, so the two do not hold at the same time.
    return Now() >= StartTime - migrationBeforeStart && Now() < StartTime;
}
bool CompetitiveRaceEvent::CanPreRegister() const {
    return Board.IsReachable() && Now() < StartTime - migrationBeforeStart && !IsOtherRacing();
}
bool CompetitiveRaceEvent::IsPreRegistered() const { return league.State() == RegistrationState::InitialRegistration; }

// Says that no login is running, not that one has succeeded.
bool CompetitiveRaceEvent::IsConnected() const { return !IsLoginUnderWay(); }

bool CompetitiveRaceEvent::IsOtherRacing() const {
    // AllDone is in the Active category too, so an event that has finished its races must be left
    // out by name, or it would keep the next one from registering early.
    return std::ranges::any_of(service.GetEventsInStateCategory(EventStateCategory::Active), [this](const auto& other) {
        auto race = other.template As<CompetitiveRaceEvent>();
        return race && race.Get() != this && race->IsEventStarted() && !race->IsInState(RaceStates::AllDone);
    });
}

bool CompetitiveRaceEvent::IsTooLateForAnother() const {
    // With 3600 seconds required, 59 minutes left are too few and exactly 60 are enough. After the
    // end the difference is negative, which is also too late.
    return EndTime - Now()
           < std::chrono::seconds(std::int64_t(Number("MinEventTimeRemainingForAnotherRaceSecondsRel")));
}

bool CompetitiveRaceEvent::HasCompleted() const {
    // With three races the indices are 0 to 2, so an index of 3 means that all have been run. An
    // unclaimed chest holds this back, whatever the clock says.
    return !HasUnclaimedRewards() && (Race.Index() >= int(prizes.size()) || IsTooLateForAnother());
}

// ---- The present race ----

bool CompetitiveRaceEvent::CanStartRace() const {
    // A record for the present index means that this race has begun already, so a second start is
    // not offered.
    return HasEnoughPlayers() && Race.Index() < int(prizes.size()) && !IsTooLateForAnother() && !Race.Record();
}

// Paid, marked and saved at once.  A refused gift keeps nobody from racing.
std::vector<RewardPayout> CompetitiveRaceEvent::StartRace() {
    // Begins before paying, so a refused gift leaves the race running.
    Race.Begin();
    const std::vector<RewardPayout> gift = PayoutsOf(PrizeAt(RankRewards::startGift));
    // The index makes the payment's name differ from race to race: "start-0", then "start-1".
    const GrantResult result =
        Pay(fmt::format("start-{}", Race.Index()), gift, RewardType::eCompetitiveRaceStartReward, [] {});
    if (result == GrantResult::Refused)
        game.player->RequestWriteProgressSaveDataToExternal("Race Started", {.immediate = true});
    // The caller learns of a gift only if it was granted; other results give an empty list.
    return result == GrantResult::Granted ? gift : std::vector<RewardPayout>();
}

void CompetitiveRaceEvent::EnterRace() {
    Race.Update();
    Board.Publish();
}

// The game may have been killed between the claim and the next race.
void CompetitiveRaceEvent::PassFinishedRace() {
    while (Race.IsOver() && CanGoOn()) Race.GoToNext();
}

std::vector<RankView::Entry> CompetitiveRaceEvent::Rows() const {
    std::vector<RankView::Entry> rows;
    for (const Racer& racer : Race.Racers()) rows.push_back(game.boardRows->Player(racer.board));
    return rows;
}

// ---- Prizes ----

std::vector<std::string> CompetitiveRaceEvent::IdsAt(int race, int place) const {
    // The index can equal the number of prizes once the last race is over; the empty list then
    // reads as no prize. Places count from 1.
    return race < int(prizes.size()) ? prizes[std::size_t(race)].IdsAt(place) : std::vector<std::string>();
}

std::vector<RewardCredit> CompetitiveRaceEvent::CreditsOf(const std::vector<std::string>& ids) const {
    std::vector<RewardCredit> credits;
    for (const std::string& id : ids)
        if (const EventReward* reward = Progress.TryGetReward(id))
            credits.insert(credits.end(), reward->credits.begin(), reward->credits.end());
    return credits;
}

int CompetitiveRaceEvent::PlaceIn(int race) const {
    const CompetitiveRaceSaveData* record = Saved().RaceAt(race);
    // 0 stands for no record or a race not won, and callers test for it. The place comes from the
    // saved record and not from the board, so later changes of rank do not alter the prize.
    return record && record->State == CompetitiveRaceState::Won ? record->RankWhenRaceWon : 0;
}

// A place without a prize has nothing to claim.
bool CompetitiveRaceEvent::IsChestClosed(int race) const {
    return PlaceIn(race) > 0 && !Saved().IsRewardClaimed(race) && !IdsAt(race, PlaceIn(race)).empty();
}

// On another device the player may have gone on from a race that he has won here.
std::optional<int> CompetitiveRaceEvent::UnclaimedRace() const {
    // The earliest closed chest is returned: with races 0 and 2 unclaimed, 0 comes first, and 2
    // after 0 has been marked.
    for (int race = 0; race < int(Saved().RaceDataArray.size()); ++race)
        if (IsChestClosed(race)) return race;
    return std::nullopt;
}

void CompetitiveRaceEvent::TakeUpClaims() {
    if (!HasUnclaimedRewards()) return;
    // The prize was already paid under this name, so it is marked without paying again.
    if (const EventPrize chest = Chest(); IsPaidElsewhere(chest.what)) chest.mark();
}

EventPrize CompetitiveRaceEvent::Chest() {
    // Fixed now and copied into both callbacks, so they keep to this race even when Race has moved
    // on. Without a closed chest it is the present race, and isClaimable says no until that race
    // has one.
    const int race = UnclaimedRace().value_or(Race.Index());
    Ref<CompetitiveRaceEvent> self = this;
    // The name has to be the same in a later session, because TakeUpClaims uses it to ask about a
    // payment made elsewhere; the race's index gives that.
    return {.what = fmt::format("race-{}", race),
            .credits = CreditsOf(IdsAt(race, PlaceIn(race))),
            .isClaimable = [=] { return self && self->IsChestClosed(race); },
            .mark =
                [=] {
                    if (!self) return;
                    for (const std::string& id : self->IdsAt(race, self->PlaceIn(race)))
                        self->Saved().RewardSaveData[race] = id;
                }};
}

Task<> CompetitiveRaceEvent::PresentPrize() {
    static constexpr const char* hampers[] = {"HamperGoldFileNameRel", "HamperSilverFileNameRel",
                                              "HamperBronzeFileNameRel"};
    const auto race = UnclaimedRace();
    if (!race) co_return;
    // Places 1, 2 and 3 pick gold, silver and bronze from hampers at 0, 1 and 2. Prizes are read
    // down to place 4, and a fourth place is clamped to bronze.
    const int place = PlaceIn(*race);
    EventRewardFlow flow(Ref(this), Chest(),
                         EventRewardLook{.title = Text("eventTitleLabelRel"),
                                         .background = Picture("RewardPopupBackgroundImageRel"),
                                         .hamper = Name(hampers[std::clamp(place, 1, 3) - 1]),
                                         .type = RewardType::eCompetitiveRaceReward,
                                         .adPlacement = AdPlacements::FirstTryCompletionEventReward,
                                         .position = place,
                                         .trophies = RaceGoal()});
    co_await flow.ShowNext();
}

// ---- Its medallion and popups ----

std::vector<MedallionFace> CompetitiveRaceEvent::Medallion() {
    const MedallionFace face = {.picture = "MedallionActiveImageRel",
                                .background = "MedallionBackgroundImageRel",
                                .endedText = Text("endedLabelRel"),
                                .needsServer = true,
                                .waitingTitle = Text("eventTitleLabelRel")};
    MedallionFace connecting = face, registering = face, waiting = face, racing = face, result = face, complete = face;
    connecting.state = RaceStates::Connecting;
    registering.state = RaceStates::Registering;
    for (MedallionFace* busy : {&connecting, &registering}) {
        busy->picture = "MedallionInactiveImageRel";
        busy->words = [] { return "Info[Generic_Loading]"; };
        busy->open = [this](auto& context) { OpenStartPopup(context); };
    }
    waiting.state = EventStates::Active;
    waiting.takeNews = [this] { return CanStartRace() && TakeStartNews(); };
    waiting.open = [this](auto& context) { OpenStartPopup(context); };
    racing.state = RaceStates::Racing;
    racing.picture = "MedallionRaceActiveImageRel";
    racing.badgePicture = "MedallionPositionBgImageRel";
    // Without a rank above 0 the badge stays empty; rank 2 gives "#2".
    racing.badge = [this] { return Race.LocalRank() > 0 ? fmt::format("#{}", Race.LocalRank()) : ""; };
    racing.open = [this](auto& context) { OpenMainPopup(context); };
    racing.tapContext = "MedallionTapped";
    result.state = RaceStates::RewardToClaim;
    result.takeNews = [this] { return Board.IsReachable() && !HasFailedToPay; };
    result.leadsToPrize = [] { return true; };
    result.open = [this](auto&) {
        // Two steps share this tap: the outcome of the race comes first, and once it has been seen
        // the tap opens the prize.
        if (HasUnseenResult())
            OpenMainPopup("RaceComplete");
        else
            (void)PresentPrize();
    };
    // Copied after result is complete, so it shares the news, the lead to the prize and the tap,
    // and adds a chest, words and a condition.
    MedallionFace won = result;
    // A chest left from an earlier race counts before the present race, as in Chest, so picture
    // and prize belong together.
    auto place = [this] { return PlaceIn(UnclaimedRace().value_or(Race.Index())); };
    won.when = [=] { return place() > 0; };
    won.choosePicture = [=] {
        static constexpr const char* chests[] = {"MedallionChestGoldImageRel", "MedallionChestSilverImageRel",
                                                 "MedallionChestBronzeImageRel"};
        return chests[std::clamp(place(), 1, 3) - 1];
    };
    won.words = [this] { return Text("endedLabelRel"); };
    complete.state = EventStates::Complete;
    complete.picture = "MedallionCompleteImageRel";
    complete.words = won.words;  // perhaps before the event's own end
    complete.takeNews = [this] { return Board.IsReachable() && !IsAllShown(); };
    complete.open = [this](auto&) { OpenEndPopup("EventComplete"); };
    // won stands before result: both are for RewardToClaim, and only won has a condition to tell
    // them apart.
    std::vector<MedallionFace> faces = {connecting, registering, waiting, racing, won, result, complete};
    for (MedallionFace& each : faces)
        each.offlineText = LocalisationUtils::GetLocalisedTextWithSingleParamFromKey(
            Text(each.state == RaceStates::Racing ? "offlineDescParticipatingLabelRel" : "offlineDescLabelRel"),
            Text("eventTitleLabelRel"));
    return faces;
}

void CompetitiveRaceEvent::OpenStartPopup(const std::string& context) {
    // The Connecting and Registering faces lead here too. The event is not in Active then, so a
    // tap brings the error popup, as it does in Active when no race can be started.
    if (IsInState(EventStates::Active) && CanStartRace()) return void(OpenPopup<CompetitiveRaceStartPopup>(context));
    OpenPopup<CompetitiveRaceEventErrorPopup>(context);
}

void CompetitiveRaceEvent::OpenMainPopup(const std::string& context) {
    OpenPopup<CompetitiveRaceEventMainPopup>(context);
}

void CompetitiveRaceEvent::OpenEndPopup(const std::string& context) {
    Inbox.ConsumeAllNotifications();
    Saved().HasShownEventCompletedPopup = true;
    OpenPopup<CompetitiveRaceEventEndPopup>(context);
}

// ---- Levels ----

std::vector<EventCollectible> CompetitiveRaceEvent::Collectibles() const {
    return {{.Type = points, .UseGenericCollectibleProcessing = true}};
}

int CompetitiveRaceEvent::CalculateQuantityToCollect(GmcEventCollectibleType type, int) const {
    // A win is worth the same whatever the base quantity, so the second argument goes unnamed.
    // Without a server it is worth nothing.
    return type == points && service.HasServer() ? ProgressPerLevelWin : 0;
}

// Between races the points only keep the board right.
void CompetitiveRaceEvent::TryAddCollectibles(GmcEventCollectibleType type, int baseQuantity, AddingCollectibles how) {
    const bool isInRace = IsInState(RaceStates::Racing);
    // Can only add silence: a caller that asked for it keeps it during a race too.
    how.isSilent |= !isInRace;
    SharedEvent::TryAddCollectibles(type, baseQuantity, how);
    if (type != points || !isInRace) return;
    // The race must take in the new points before it is asked whether it has ended. If these
    // points decide it, it is finished here without waiting for the state to change.
    Race.Update();
    Board.AskAgain();
    if (IsRaceEnded()) Race.Finish();
}

void CompetitiveRaceEvent::GetPotentialCollectables(WinLoseItems& items, const AcceptedIcons& accepted) const {
    if (HasCollectablesToLose() && HasFlags(accepted, WinLossRewardIconFlag::CompetitiveRaceEvent))
        items.push_back(BaseEventMetaInfo::ItemOf(*this, GetCollectibleSprite(), ProgressPerLevelWin));
}

// ---- What is told of it ----

void CompetitiveRaceEvent::AddToLevelReport(LevelReport& report) const {
    // The entry is written in either case, as 0 when nothing is at stake or the level is on a side
    // map.
    const bool counts = HasCollectablesToLose() && !report.level.IsOnSideMap();
    report.Add("comp_race_event_trophies", counts ? ProgressPerLevelWin : 0);
}

void CompetitiveRaceEvent::AddUserProperties(Json& properties) const {
    properties["comp_race_event_open"] = Category() == EventStateCategory::Active;
    properties["comp_race_event_active"] = IsInState(RaceStates::Racing);
    if (!IsInState(RaceStates::Racing)) return;
    // Ranks become keys and scores values, such as "1" with 12 and "2" with 9, and the whole map
    // is printed as JSON into one property.
    std::map<std::string, int> scores;
    for (const Racer& racer : Race.Racers()) scores[std::to_string(racer.Rank)] = racer.Score;
    properties["comp_race_event_leaderboard"] = PrintJson(scores);
    properties["comp_race_event_position"] = Race.LocalRank();
    properties["comp_race_event_trophies"] = Race.LocalScore();
}

std::vector<std::string> CompetitiveRaceEvent::Complaints() const {
    std::vector<std::string> complaints = SharedEvent::Complaints();
    // Checks places 1 to 3, although prizes are read down to 4, so an empty fourth place is no
    // complaint. With race at 0 the message says race 1.
    for (int race = 0; race < int(prizes.size()); ++race)
        for (int place = 1; place <= 3; ++place)
            if (IdsAt(race, place).empty())
                complaints.push_back(fmt::format("place {} of race {} brings nothing", place, race + 1));
    return complaints;
}

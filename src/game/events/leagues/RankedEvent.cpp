/*
 * Joins a board of ranks with rewards for its places, and shows them as table rows, medallion
 * faces and a final presentation. Board supplies the scores and the place, Prizes turns the place
 * into reward ids and credits, and Progress tells which of those can be claimed. OnUpdate keeps
 * the board fresh; goals can complete only once it is final. PresentPrizes then goes through the
 * claimable prizes and calls Finish when none is left. Place and ClaimablePrizes are virtual and
 * asked afresh each time, so a type can change what is paid.
 */
#include "RankedEvent.h"

#include "game/events/home/MedallionFace.h"
#include "game/events/popups/BaseEventPopups.h"
#include "game/events/rewards/EventRewardFlow.h"
#include "game/framework/application/IDeferredConnector.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/social/clans/popups/ClanTexts.h"
#include "game/social/leaderboards/BoardRows.h"
#include "game/social/profile/popups/PlayerProfilePopup.h"

// A goal for a place is met once the places are final, and never before.
RankedEvent::RankedEvent(EventService& service, const EventSurroundings& game)
    : SharedEvent(service, game),
      Board(*this, game) {
    Progress.CanCompleteGoal = [this](const Goal&) { return Board.IsFinal() && Place() > 0; };
    // Gives rules of this type the place as their value. An unknown place is no value rather than
    // 0, since 0 would pass a comparison such as "<= 3".
    Progress.ProgressEvaluators[GoalRule::constantType] = [this]() -> std::optional<int> {
        return Place() > 0 ? std::optional(Place()) : std::nullopt;
    };
}

// ---- Its table ----

bool RankedEvent::HasRows() const { return Leaderboard->LeaderboardRanksData.Result == TaskWrapperResult::Succeeded; }

RankView::Entry RankedEvent::EntryOf(const ScoreModel& score) const {
    RankView::Entry entry = game.boardRows->Player(score);
    const ServerPlayerProfile player = BoardRows::ProfileOf(score);
    // Other players' names go through ShownNameOrReason; the player's own stays as boardRows gave
    // it.
    if (!entry.isOwn) entry.name = ShownNameOrReason(player);
    entry.actions = {{"Prompt[Chat_Profile]", [player] { PlayerProfilePopup::OpenForMember(player); }}};
    return entry;
}

// Board.Scores() already has the player's newest count and the order that goes with it, so the
// rows are not sorted here.
std::vector<RankedRow> RankedEvent::Rows() const {
    std::vector<RankedRow> rows;
    for (const ScoreModel& score : Board.Scores()) {
        RankedRow row{EntryOf(score)};
        row.scoreText = "";
        row.score = score.rankedScore;
        // Comes after EntryOf, because the prize is looked up by the row's rank.
        PutOnRow(row);
        rows.push_back(std::move(row));
    }
    return rows;
}

void RankedEvent::PutOnRow(RankedRow& row) const {
    row.scorePicture = ScorePicture();
    row.prize = Prizes.CreditsAt(row.rank);
}

std::string RankedEvent::TextForPlayer(const char* ofLevels, const char* ofStages) const {
    const bool isBeyondLevels =
        LevelServices::Current().metaGame->CurrentProgression() == GameProgressionMode::EndOfContent;
    return Text(isBeyondLevels ? ofStages : ofLevels);
}

// ---- Its medallion ----

template<class Popup> static std::function<void(const std::string&)>
OpensNotice(Ref<RankedEvent> event, const RankedEventLook& look, RankedEventLook::Notice words) {
    // Copies the look and the words, but these hold only pointers: the strings themselves must
    // live as long as the medallion's faces. A key that is null becomes an empty text.
    return [=](const std::string& context) {
        auto text = [&](const char* key) { return key ? event->Text(key) : ""; };
        event->OpenPopup<Popup>(context)->Fill({.banner = event->Picture(look.banner),
                                                .title = text(words.title),
                                                .description = text(words.text),
                                                .endsIn = text(look.endsIn),
                                                .ended = text(look.ended),
                                                .started = text(look.hasStarted)});
    };
}

// Makes one face for each state, from a common one that is copied once its offline text is in
// place. The announcement is left out if the look has no startsIn. The functions keep a bare
// pointer to the event, so the faces must not outlive it.
std::vector<MedallionFace> RankedEvent::FacesOf(const RankedEventLook& look,
                                                std::function<void(const std::string&)> openBoard) {
    MedallionFace face = {.picture = look.medallion,
                          .background = look.background,
                          .endedText = Text(look.ended),
                          .needsServer = true,
                          .waitingTitle = Text(look.title)};
    if (look.offline)
        face.offlineText =
            LocalisationUtils::GetLocalisedTextWithSingleParamFromKey(Text(look.offline), Text(look.offlineName));
    std::vector<MedallionFace> faces;
    if (look.startsIn) {
        MedallionFace& announced = faces.emplace_back(face);
        announced.state = EventStates::Announcement;
        announced.countsTo = [this] { return StartTime; };
        announced.timeText = Text(look.startsIn);
        announced.open = OpensNotice<BaseEventAnnouncingPopup>(this, look, look.announced);
    }
    MedallionFace registering = face, started = face, running = face, ended = face;
    registering.state = Registering;
    registering.words = [] { return "Info[Generic_Loading]"; };
    registering.open = OpensNotice<BaseEventStillRegisteringPopup>(this, look, look.registering);
    started.state = EventStates::Active;
    started.isNew = true;
    started.takeNews = [this] { return TakeStartNews(); };
    started.open = OpensNotice<BaseEventStartPopup>(this, look, look.started);

    running.state = EventStates::Participant;
    running.badge = [this] { return Place() > 0 ? fmt::format("#{}", Place()) : ""; };
    // The order matters: TakeStartNews is not called before the ranks can be shown, so the start
    // is not used up on a board without rows.
    running.takeNews = [this] { return Board.IsReachable() && HasRows() && TakeStartNews(); };
    running.open = openBoard;
    ended.state = EventStates::Ending;
    // Picture, words and badge are functions because the answer changes while the state lasts:
    // once the prizes are claimed, the face goes back to its plain picture and the words for an
    // ended event.
    ended.choosePicture = [this, look] { return ClaimablePrizes().empty() ? look.medallion : look.medallionAtEnd; };
    ended.words = [this, look] { return Text(ClaimablePrizes().empty() ? look.ended : look.open); };
    ended.badge = running.badge;
    ended.takeNews = [this] { return HasResultToShow(); };
    ended.leadsToPrize = [this] { return !ClaimablePrizes().empty(); };
    ended.open = openBoard;
    for (const MedallionFace& other : {registering, started, running, ended}) faces.push_back(other);
    return faces;
}

// ---- After the end ----

void RankedEvent::OnUpdate() {
    // A terminated event asks for no more ranks and claims nothing.
    if (IsInState(EventStates::Terminated)) return;
    Board.Update();
    if (IsInState(EventStates::Ending)) ClaimForLaterVersion();
}

// Claims at once, without a popup, the prizes that have nothing to show; the others wait for
// PresentPrizes. It runs with each update in the Ending state, so a login under way only postpones
// it.
void RankedEvent::ClaimForLaterVersion() {
    if (IsLoginUnderWay()) return;
    for (const std::string& id : ClaimablePrizes())
        if (const EventPrize prize = EventPrize::RewardOf(this, id); !prize.HasSomethingToShow())
            prize.Claim(this, PrizeLookOf(id).type);
}

std::vector<std::string> RankedEvent::ClaimablePrizes() const {
    // The place tells which rewards belong to the player, and Progress removes those that can't be
    // claimed at present.
    std::vector<std::string> ids = Prizes.IdsAt(Place());
    std::erase_if(ids, [this](const std::string& id) { return !Progress.IsClaimable(id); });
    return ids;
}

Task<> RankedEvent::PresentPrizes() {
    // A second call during the presentation gets the running task, so no prize is presented twice
    // at the same time.
    if (presenting.IsEnded()) presenting = PresentEachPrize();
    return presenting;
}

// A prize that could not be paid stays claimable, and the event goes on.
Task<> RankedEvent::PresentEachPrize() {
    Ref<RankedEvent> self = this;
    bool isFirst = true;
    // The ids are collected once, before the first wait. Prizes paid along the way don't disturb
    // the loop, and what is left is asked anew after it.
    for (const std::string& id : ClaimablePrizes()) {
        if (!self) co_return;
        EventRewardFlow flow(self, id, PrizeLookOf(id));
        // Only the first prize goes through ShowNext; exchange clears the flag in the same step.
        co_await (std::exchange(isFirst, false) ? flow.ShowNext() : flow.Run());
    }
    // Without a prize the loop is skipped and the event still finishes, provided the ranks have
    // come. If one is still claimable, Finish is not called, and the result can be shown again.
    if (!self || !HasRows() || !ClaimablePrizes().empty()) co_return;
    Finish();
    game.player->RequestWriteProgressSaveDataToExternal("A league's result was seen", {.immediate = true});
}

EventRewardLook RankedEvent::PrizeLookOf(const std::string&) const { return PrizeLook(); }

std::vector<std::string> RankedEvent::Complaints() const {
    std::vector<std::string> complaints = SharedEvent::Complaints();
    // Each of the first three places, which the podium shows, is expected to have a reward.
    for (int place = 1; place <= 3; ++place)
        if (Prizes.IdsAt(place).empty()) complaints.push_back(fmt::format("place {} brings nothing", place));
    return complaints;
}

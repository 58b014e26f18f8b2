/*
 * Runs a league in which a won level brings points by the number of attempts it took. LevelEntered
 * raises a saved count, LevelWon turns it into points and sets it back to zero, and
 * CalculateQuantityToCollect then hands out those points, so it has to come after LevelWon. Once
 * points are collected, the states lead from Active through registration to Participant, and on to
 * the end when the board is final. The marks in openLevels tell whether a level that is cut short
 * has been counted.
 */
#include "FirstTryCompletionEvent.h"

#include "FirstTryCompletionEventMainPopup.h"
#include "game/events/doublereward/DoubleCollectableEvent.h"
#include "game/events/home/MedallionFace.h"
#include "game/events/popups/BaseEventMetaInfo.h"
#include "game/events/rewards/BaseEventRewardHamperPopup.h"
#include "game/framework/Refs.h"
#include "game/framework/application/IDeferredConnector.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/match/LevelAccountData.h"
#include "game/menu/AdPlacements.h"

EventKeys FirstTryCompletionEvent::Keys() const {
    using enum EventKey::Kind;
    static constexpr EventKey keys[] = {
        {"HamperFileNameRel", Name},
        {"optionalSeasonalAssetsZipRel", Folder},
        {"FirstTryCompletionDataRel", Data, {}, /*isOptional=*/true},  // or the payload has it
        {"MedallionImageInactiveRel", Picture},
        {"MedallionImageActiveRel", Picture},
        {"MedallionImageCompleteRel", Picture},
        {"eventStartsInLabelRel", Text},
        {"eventStartedLabelRel", Text},
        {"eventEndsInLabelRel", Text},
        {"eventEndedLabelRel", Text},
        {"eventOfflineMessageLabelRel", Text},
        {"eventOfflineNameLabelRel", Text},
        {"openLabelRel", Text},
        {"eventAnnouncingPopupTitleLabelRel", Text},
        {"eventAnnouncingPopupDescriptionLabelRel", Text},
        {"stillRegisteringPopupTitleLabelRel", Text},
        {"stillRegisteringPopupDescriptionLabelRel", Text},
        {"eventStartPopupTitleLabelRel", Text},
        {"eventStartPopupDescriptionLabelRel", Text},
        {"eventTitleLabelRel", Text},
        {"eventMainDescLabelRel", Text},
        {"eventMainDescLabelEocRel", Text},
        {"eventInfoLabelRel", Text},
        {"EventStartHeraldImageRel", Picture},
        {"EventMainHeraldImageRel", Picture},
        {"mainPopupPodiumDarkBackgroundImageRel", Picture},
        {"mainPopupPodiumBackgroundImageRel", Picture},
        {"EventLeaderboardMedalRel", Picture},
        {"ButtonRoundImageRel", Picture},
        {"RewardBackgroundImageRel", Picture},
        {"firstAttemptTitleRel", Text},
        {"secondAttemptTitleRel", Text},
        {"thirdAttemptTitleRel", Text},
        {"anyAttemptTitleRel", Text},
        {"firstAttemptDescriptionRel", Text},
        {"secondAttemptDescriptionRel", Text},
        {"thirdAttemptDescriptionRel", Text},
        {"anyAttemptDescriptionRel", Text},
        {"firstAttemptDescriptionEoCRel", Text},
        {"secondAttemptDescriptionEoCRel", Text},
        {"thirdAttemptDescriptionEoCRel", Text},
        {"anyAttemptDescriptionEoCRel", Text},
        {"FirstTryCompletionMedalGlyphmeshImageRel", Picture},
        {"RibbonGoldImageRel", Picture},
        {"RibbonSilverImageRel", Picture},
        {"RibbonBronzeImageRel", Picture},
        {"RibbonBlueImageRel", Picture},
    };
    return keys;
}

// ---- Its life ----

// A player who takes part goes on also without the packs, as a prize has another hamper then.  He does, too, if the end
// comes in the level that he plays while the server takes him in.
std::vector<FSMState> FirstTryCompletionEvent::States() {
    using enum EventStateCategory;
    using Self = FirstTryCompletionEvent;
    // Being in takes both points and a registration. Participant has no edge for the end of the
    // event itself: it holds until the board is final, and Ending then holds until all is settled.
    // Registering, too, gives up on IsClosed and not on isEnded.
    const auto isEnded = When(&Self::IsEventEnded), isIn = When(&Self::IsParticipating);
    return {
        {EventStates::PreAnnouncement,
         Loading,
         {{EventStates::Terminated, When(&Self::IsFinished)}, {EventStates::Loading, When(&Self::CanLoad)}}},
        {EventStates::Loading,
         Loading,
         {{EventStates::Participant, isIn},
          {EventStates::Announcement, When(&Self::HasAllRequiredAssetBundles)},
          {EventStates::Terminated, isEnded}},
         [this] { (void)HasAllRequiredAssetBundles(); }},
        {EventStates::Announcement,
         Announcement,
         {{EventStates::Participant, isIn},
          {EventStates::Active, When(&Self::CanBegin)},
          {EventStates::Terminated, isEnded}}},
        {EventStates::Active, Active, {{EventStates::Terminated, isEnded}, {Registering, When(&Self::HasPoints)}}},
        {Registering,
         Active,
         {{EventStates::Participant, When(&Self::IsRegistered)}, {EventStates::Terminated, When(&Self::IsClosed)}},
         {},
         [this] { Board.Register(); }},
        {EventStates::Participant,
         Active,
         {{EventStates::Ending, When(&Self::IsBoardFinal)}},
         [this] {
             // Whatever is left of the notifications at the end is consumed by Finish.
             Inbox.AddNotification({.Id = EventStates::Participant, .Type = Notification::EventStarted});
             Board.Enter();
         }},
        {EventStates::Ending, Ending, {{EventStates::Terminated, When(&Self::IsSettled)}}},
        {EventStates::Terminated, Terminated},
    };
}

// While a login is under way the event stays in PreAnnouncement, even past its start.
bool FirstTryCompletionEvent::CanLoad() const { return IsEventStarted() && !IsLoginUnderWay(); }

// A new event waits until the player has his prize of the last one.
bool FirstTryCompletionEvent::CanBegin() const {
    // This event may itself be in the list. It does not block itself while it lacks points or a
    // registration, and once it has both, the edge from Announcement to Participant no longer
    // needs this check.
    return IsEventStarted() && std::ranges::none_of(service.GetAllEvents(), [](const Ref<LiveEvent>& other) {
               auto event = other.As<FirstTryCompletionEvent>();
               return event && event->IsParticipating() && !event->IsFinished();
           });
}

void FirstTryCompletionEvent::Finish() {
    // This saved flag is what IsFinished reads: it sends the event from PreAnnouncement straight
    // to Terminated, and it lets the next event of this type pass CanBegin.
    Saved().EventTerminated = true;
    Inbox.ConsumeAllNotifications();
}

// ---- Its medallion and popups ----

std::vector<MedallionFace> FirstTryCompletionEvent::Medallion() {
    // These are keys from the table in Keys, not texts, so a key renamed there has to be renamed
    // here as well.
    static constexpr RankedEventLook look = {
        .title = "eventTitleLabelRel",
        .medallion = "MedallionImageActiveRel",
        .medallionAtEnd = "MedallionImageCompleteRel",
        .background = "ButtonRoundImageRel",
        .ended = "eventEndedLabelRel",
        .open = "openLabelRel",
        .banner = "EventStartHeraldImageRel",
        .offline = "eventOfflineMessageLabelRel",
        .offlineName = "eventOfflineNameLabelRel",
        .started = {"eventStartPopupTitleLabelRel", "eventStartPopupDescriptionLabelRel"},
        .registering = {"stillRegisteringPopupTitleLabelRel", "stillRegisteringPopupDescriptionLabelRel"},
        .startsIn = "eventStartsInLabelRel",
        .announced = {"eventAnnouncingPopupTitleLabelRel", "eventAnnouncingPopupDescriptionLabelRel"},
        .endsIn = "eventEndsInLabelRel",
        .hasStarted = "eventStartedLabelRel"};
    return FacesOf(look, [this](auto& context) { OpenPopup<FirstTryCompletionEventMainPopup>(context); });
}

EventRewardLook FirstTryCompletionEvent::PrizeLook() const {
    return {.title = Text("eventTitleLabelRel"),
            .background = Picture("RewardBackgroundImageRel"),
            .hamper = Name("HamperFileNameRel"),
            .type = RewardType::eFirstTryCompletionEvent,
            .adPlacement = AdPlacements::FirstTryCompletionEventReward,
            .position = Place(),
            .trophies = Collected()};
}

// ---- Points ----

void FirstTryCompletionEventData::Describe(Fields& fields) {
    fields("CollectableItemsPerTry", CollectableItemsPerTry);
    fields("CollectableItemsPerHardTry", CollectableItemsPerHardTry);
    fields("CollectableItemsPerSuperHardTry", CollectableItemsPerSuperHardTry);
}

void FirstTryCompletionEvent::OnDataUpdated() {
    RankedEvent::OnDataUpdated();
    // Emptied before reading, so that a list missing from the new data does not live on from the
    // old.
    points = {};
    // The payload is read only if the data file gives nothing.
    if (!TryRead("FirstTryCompletionDataRel", points)) EventContent::Read(CustomPayload(), points);
}

int FirstTryCompletionEvent::PointsFor(LevelSelectionUI difficulty, int attempt) const {
    // Any difficulty other than Default and Hard takes the last list.
    const std::vector<int>& list = difficulty == LevelSelectionUI::Default ? points.CollectableItemsPerTry
                                   : difficulty == LevelSelectionUI::Hard  ? points.CollectableItemsPerHardTry
                                                                           : points.CollectableItemsPerSuperHardTry;
    // Has to come before the clamp, whose upper bound would otherwise be 0 and lie below its lower
    // bound of 1, which std::clamp does not allow.
    if (list.empty()) return 0;
    // With a list of 30, 20, 10, attempt 1 gives 30, and attempt 5 is clamped to 3 and gives 10.
    // An attempt of 0, as before the first entry, counts as 1 and gives 30.
    return list[std::size_t(std::clamp(attempt, 1, int(list.size())) - 1)];
}

int FirstTryCompletionEvent::PointsOfThisLevel() const {
    // During a level the count is at least 1 and gives the value of a win now. LevelWon sets it to
    // 0, and from then on the points of that win are shown. These are not saved, so after a
    // restart they are 0 until the next win.
    return AttemptsCount() > 0 ? PointsFor(AttemptsCount()) : pointsOfLastWin;
}

bool FirstTryCompletionEvent::Counts(GameProgressionMode mode) const {
    // All four must hold: not on the side map, no mini-game being played, the event started, and
    // its state active.
    return mode != GameProgressionMode::SideMap && !game.isPlayingMiniGame() && IsEventStarted() && IsActive();
}

bool FirstTryCompletionEvent::CountsNow() const {
    // For callers that are not told the mode; the level hooks pass on the one they are given.
    return Counts(LevelServices::Current().metaGame->CurrentProgression());
}

void FirstTryCompletionEvent::LevelEntered(GameProgressionMode mode) {
    if (!Counts(mode)) return;
    // Counted on entry and not on the result, so the first attempt is already 1 while it is
    // played.
    ++Saved().AttemptsCount;
    // Marks that this entry was counted, for LevelCutShort to take back.
    game.openLevels->insert(Id());
}

void FirstTryCompletionEvent::LevelWon(GameProgressionMode mode) {
    // Done before the check, so the mark goes even if the event has ended during the level.
    game.openLevels->erase(Id());
    if (!Counts(mode)) return;
    // Must be read before the reset, or each win would be paid as a first attempt. With a list of
    // 30, 20, 10, a win on the third entry stores 10, and the next level starts again at attempt
    // 1.
    pointsOfLastWin = PointsFor(AttemptsCount());
    Saved().AttemptsCount = 0;
}

// The attempt count stays as it is, which is what makes a later win worth less.
void FirstTryCompletionEvent::LevelLost(GameProgressionMode) { game.openLevels->erase(Id()); }

void FirstTryCompletionEvent::LevelCutShort(GameProgressionMode) {
    // Takes the attempt back only if its entry was counted and the level is still open, since a
    // win or a loss has removed the mark. Cut short on attempt 2, the count returns to 1 and the
    // next entry is attempt 2 again.
    if (game.openLevels->erase(Id()) > 0) Saved().AttemptsCount = std::max(AttemptsCount() - 1, 0);
}

std::vector<EventCollectible> FirstTryCompletionEvent::Collectibles() const {
    return {{.Type = GmcEventCollectibleType::FirstTryCompletionPoints, .UseGenericCollectibleProcessing = true}};
}

int FirstTryCompletionEvent::CalculateQuantityToCollect(GmcEventCollectibleType type, int) const {
    // The base quantity is ignored: the amount depends on the attempts alone, as LevelWon has
    // stored it.
    return type == GmcEventCollectibleType::FirstTryCompletionPoints ? pointsOfLastWin : 0;
}

void FirstTryCompletionEvent::GetPotentialCollectables(WinLoseItems& items, const AcceptedIcons& accepted) const {
    const int quantity = PointsOfThisLevel();
    // An item worth nothing is left out, as is one whose icon the caller does not accept.
    if (quantity > 0 && CountsNow() && HasFlags(accepted, WinLossRewardIconFlag::FirstTryCompletionEvent))
        items.push_back(BaseEventMetaInfo::ItemOf(*this, GetCollectibleSprite(), quantity));
}

// ---- What is told of it ----

void FirstTryCompletionEvent::AddToLevelReport(LevelReport& report) const {
    if (!IsEventStarted() || !IsActive()) return;
    // A level that does not count, such as one of the side map, is still reported while the event
    // is active, with 0 points.
    const int points = CountsNow() ? PointsOfThisLevel() : 0;
    report.Add("first_try_event_trophies", MultiplyEventCurrencyIfNeeded(service, EventType(), points));
}

void FirstTryCompletionEvent::AddUserProperties(Json& properties) const {
    // Registering and Participant are of the category Active as well, so this is also true after
    // the first points.
    properties["first_try_event_active"] = Category() == EventStateCategory::Active;
    properties["first_try_event_trophies"] = Collected();
    properties["first_try_event_position"] = Place();
}

std::vector<std::string> FirstTryCompletionEvent::Complaints() const {
    std::vector<std::string> complaints = RankedEvent::Complaints();
    // An empty list gives 0 and is thus reported too. Only the first attempt is looked at, not the
    // later numbers of a list.
    for (LevelSelectionUI difficulty : {LevelSelectionUI::Default, LevelSelectionUI::Hard, LevelSelectionUI::VeryHard})
        if (PointsFor(difficulty, 1) < 1) complaints.push_back(fmt::format("{} levels bring no points", difficulty));
    return complaints;
}

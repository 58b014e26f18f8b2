/*
 * Runs a bingo in which tickets buy batches of numbers, numbers cover squares of a card, and
 * covered patterns pay prizes. Tickets come from won levels, adverts, the shop and called numbers
 * that miss. DealBoard() comes first; then BakeNewBatch() takes the price, CallNextNumber() uses
 * up the batch, FindPrizeToClaim() records what is complete, and ClaimPrize() pays it before
 * another batch can be bought. Progress lies in Saved(), and the rules in `data`, from which
 * CurrentSegmentation() picks those of the player. States() leads from the start through a last
 * chance to the end, where prizes that are left are paid.
 */
#include "BingoEvent.h"

#include "BingoAdMark.h"
#include "BingoEventPopup.h"
#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/events/doublereward/DoubleCollectableEvent.h"
#include "game/events/home/MedallionFace.h"
#include "game/events/popups/BaseEventMetaInfo.h"
#include "game/events/popups/BaseEventPopups.h"
#include "game/framework/application/IDeferredConnector.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/EventSignals.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/GiftSignals.h"
#include "game/framework/signals/ShopSignals.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/utilities/ListUtils.h"
#include "game/kitchen/customization/KitchenCustomizationController.h"
#include "game/kitchen/tasks/KitchenEntryPoints.h"
#include "game/match/LevelAccountData.h"
#include "game/save/Player.h"
#include "game/social/SocialServices.h"
#include "game/social/profile/PlayerProfileManager.h"

static constexpr auto tickets = GmcEventCollectibleType::BingoEventCurrency;
// Keys() lists this many pictures for both Cupcake and Blur; a higher limit needs more keys there.
static constexpr int cupcakeKinds = 10;
static constexpr auto shopContext = "BingoShopPopup";  // for analytics

EventKeys BingoEvent::Keys() const {
    using enum EventKey::Kind;
    // Static, so the list outlives the call and what is returned may go on pointing at it.
    static constexpr EventKey keys[] = {
        {"optionalSeasonalAssetsZipRel", Folder},
        {"BingoEventTitleRel", Text},
        {"BingoEventStartHeadingRel", Text},
        {"BingoEventStartInfoRel", Text},
        {"BingoEventStartPromptRel", Text},
        {"BingoFAQHeadingRel", Text},
        {"BingoFAQInfoRel", Text},
        {"BingoFAQPromptRel", Text},
        {"BingoHomeInfoRel", Text},
        {"BingoHomePromptRel", Text},
        {"BingoHomeSeePrizesRel", Text},
        {"BingoHomeGetCurrencyRel", Text},
        {"BingoHomeGetCurrencyAdAvailableRel", Text},
        {"BingoHomeNotEnoughCurrencyRel", Text},
        {"BingoHomePatternNameRewardRel", Text},
        {"BingoLastChanceHeadingRel", Text},
        {"BingoShopHeadingRel", Text},
        {"BingoShopInfoRel", Text},
        {"BingoShopCurrencyAmountSingularRel", Text},
        {"BingoShopCurrencyAmountPluralRel", Text},
        {"BingoShopOutOfStockRel", Text},
        {"BingoShopCurrencyAvailableRel", Text},
        {"BingoShopCurrencyRestockRel", Text},
        {"BingoShopLimitReachedRel", Text},
        {"BingoShopCoinAmountRel", Text},
        {"BingoShopWatchAdRel", Text},
        {"BingoShopGoToMainShopRel", Text},
        {"BingoPrizeWonRel", Text},
        {"BingoAutoEquipRel", Text},
        {"BingoAutoEquipUseNowRel", Text},
        {"BingoAutoEquipConfirmRel", Text},
        {"BingoAutoEquipCancelRel", Text},
        {"BingoRoundEndedInfoRel", Text},
        {"BingoRoundEndedPromptRel", Text},
        {"EventEndsInLabelRel", Text},
        {"EventEndedLabelRel", Text},
        {"PrizeName1Rel", Text},
        {"PrizeName2Rel", Text},
        {"PrizeName3Rel", Text},
        {"PrizeName4Rel", Text},
        {"BackupPrize1Rel", Text},
        {"BackupPrize2Rel", Text},
        {"BackupPrize3Rel", Text},
        {"BackupPrize4Rel", Text},
        {"Pattern1NameRel", Text},
        {"Pattern2NameRel", Text},
        {"Pattern3NameRel", Text},
        {"Pattern4NameRel", Text},
        {"MedallionImageRel", Picture},
        {"InGameCollectableCurrencyImageRel", Picture},
        {"StartHeraldImageRel", Picture},
        {"ShopHeraldImageRel", Picture},
        {"OverHeraldImageRel", Picture},
        {"Cupcake1ImageRel", Picture},
        {"Cupcake2ImageRel", Picture},
        {"Cupcake3ImageRel", Picture},
        {"Cupcake4ImageRel", Picture},
        {"Cupcake5ImageRel", Picture},
        {"Cupcake6ImageRel", Picture},
        {"Cupcake7ImageRel", Picture},
        {"Cupcake8ImageRel", Picture},
        {"Cupcake9ImageRel", Picture},
        {"Cupcake10ImageRel", Picture},
        {"CupcakeShadowImageRel", Picture},
        {"RewardPattern1Rel", Picture},
        {"RewardPattern2Rel", Picture},
        {"RewardPattern3Rel", Picture},
        {"RewardPattern4Rel", Picture},
        {"ExclusiveRewardImage1Rel", Picture},
        {"ExclusiveRewardImage2Rel", Picture},
        {"ExclusiveRewardImage3Rel", Picture},
        {"ExclusiveRewardImage4Rel", Picture},
        {"BingoCelebrationImageRel", Picture},
        {"MegaBingoCelebrationImageRel", Picture},
        {"BingoCelebrationMaskImageRel", Picture},
        {"MegaBingoCelebrationMaskImageRel", Picture},
        {"EventPopupInsetPanelImageRel", Picture, {30, 30, 30, 30}},
        {"EventPopupNumbersBackgroundImageRel", Picture},
        {"EventPopupShineImageRel", Picture},
        {"PatternViewTooltipImageRel", Picture, {60, 50, 60, 160}},
        {"PatternViewExclusiveTooltipImageRel", Picture, {60, 50, 60, 160}},
        {"RewardPopupBackgroundImageRel", Picture},
        {"RewardPopupExclusiveBackgroundImageRel", Picture},
        {"BingoNumberBackplateImageRel", Picture},
        {"Blur1ImageRel", Picture},
        {"Blur2ImageRel", Picture},
        {"Blur3ImageRel", Picture},
        {"Blur4ImageRel", Picture},
        {"Blur5ImageRel", Picture},
        {"Blur6ImageRel", Picture},
        {"Blur7ImageRel", Picture},
        {"Blur8ImageRel", Picture},
        {"Blur9ImageRel", Picture},
        {"Blur10ImageRel", Picture},
        {"BingoEventDataRel", Data},
    };
    return keys;
}

// The rules come with the event itself, or as one of its downloads.
void BingoEvent::OnDataUpdated() {
    const bool hasRules = !EventContent::MemberOf(CustomPayload(), "Segmentations").is_null();
    // Replaces the rules as a whole: references from CurrentSegmentation(), PrizeOf() or
    // GetBingoConfigurationForPatternId() must not be kept across an update.
    data = BingoEventData::Read(hasRules ? CustomPayload() : Document("BingoEventDataRel"));
}

// A prize with a kitchen item is judged by that alone, whatever its quantity. It counts as payable
// while there is no kitchen to ask; only a kitchen that doesn't know the item rules it out. Any
// other prize needs a quantity above 0 and an item that the payouts know.
bool BingoEvent::CanPay(const BingoRewardInformation& prize) const {
    auto kitchen = KitchenCustomizationController::Find();
    return prize.KitchenItemId.empty() ? prize.Quantity > 0 && game.payouts->Knows(prize.ItemID)
                                       : !kitchen || kitchen->GetOptionData(prize.KitchenItemId);
}

std::vector<std::string> BingoEvent::Complaints() const {
    std::vector<std::string> complaints = SharedEvent::Complaints();
    for (const BingoSegmentation& rules : data.Segmentations) {
        if (rules.VisualArrangement.size() != std::size_t(BingoCard::Size))
            complaints.push_back(rules.SegmentID + " has no cupcake for each square");
        // A prize for the kitchen needs a payable backup as well, because PrizeOf() may hand that
        // out in its place.
        for (const BingoConfiguration& pattern : rules.Configuration)
            if (!CanPay(pattern.Prize) || (!pattern.Prize.KitchenItemId.empty() && !CanPay(pattern.BackupPrize)))
                complaints.push_back(fmt::format("nobody can pay the prize \"{}\"", pattern.Prize.ItemID));
    }
    return complaints;
}

// ---- Its life ----

std::vector<FSMState> BingoEvent::States() {
    using enum EventStateCategory;
    using Self = BingoEvent;
    // A player who returns during the last chance still passes through Active, since CanStart()
    // doesn't ask for the end, and only from there into Ending. Complete can follow each of the
    // three states before it, and leads only to Terminated.
    const auto isOver = When(&Self::IsEventTerminated), isWon = When(&Self::ShouldShowEventCompletedPopup);
    return {
        {EventStates::PreAnnouncement,
         Loading,
         {{EventStates::Terminated, isOver},
          {EventStates::Complete, isWon},
          {EventStates::Active, When(&Self::CanStart)}}},
        {EventStates::Active,
         Active,
         {{EventStates::Terminated, isOver},
          {EventStates::Ending, When(&Self::IsLastChance)},
          {EventStates::Complete, isWon}},
         [this] { Inbox.AddNotification({.Id = EventStates::Active, .Type = Notification::EventStarted}); }},
        {EventStates::Ending, Ending, {{EventStates::Complete, isWon}, {EventStates::Terminated, isOver}}},
        {EventStates::Complete, Ending, {{EventStates::Terminated, isOver}}},
        {EventStates::Terminated, Terminated, {}, [this] { PayLeftPrizes(); }},
    };
}

bool BingoEvent::CanStart() const { return IsEventStarted() && !IsLoginUnderWay(); }

// The window includes EndTime and excludes its own end: with 600 seconds it holds at EndTime and
// 599 seconds later, but not at 600. A window of 0 never holds.
bool BingoEvent::IsWithinLastChance() const {
    const Duration window = std::chrono::seconds(CurrentSegmentation().LastChanceTimeWindow);
    return Now() >= EndTime && Now() - EndTime < window;
}

// Having shown the last chance isn't enough to end it: while a completed pattern is unclaimed it
// goes on, so that the prize can still be taken within the window. The popup of the ended event
// closes it in any case.
bool BingoEvent::IsLastChance() const {
    const BingoEventSaveData& saved = Saved();
    const bool isTaken = saved.AlreadyShowedLastChance && saved.CompletedButUnclaimedPatterns.empty();
    return !saved.AlreadyShowedEventEndedPopup && !isTaken && IsWithinLastChance();
}

// An open popup may still hold a prize.
bool BingoEvent::IsEventTerminated() const {
    // IsWithinLastChance() begins at EndTime itself and IsEventEnded() just after it, so with a
    // window above 0 no moment between them can end the event too early.
    const bool isOver = IsEventEnded() && !IsLastChance(),
               isSettled = HasCompleted() && !ShouldShowEventCompletedPopup();
    return (isOver || isSettled) && !HasOpenPopup();
}

// This flag also stops adverts in CanWatchAd(). IsLastChance() turns false only when no completed
// pattern is waiting for its prize.
void BingoEvent::EndLastChance() {
    Saved().AlreadyShowedLastChance = true;
    Save("The last chance of the bingo is over");
}

// ---- Its medallion ----

std::vector<MedallionFace> BingoEvent::Medallion() {
    MedallionFace active = {.state = EventStates::Active,
                            .picture = "MedallionImageRel",
                            .endedText = Text("EventEndedLabelRel"),
                            .badge = [this] { return CanPurchaseBingoBall() ? "!" : ""; },
                            .extra = BingoAdMark::path,
                            .takeNews = [this] { return TakeStartNews(); },
                            .open = [this](auto& context) { OpenBingo(context); },
                            .tapContext = "BingoEvent_MainMenuButton"};
    // Copies, so what isn't replaced below stays as on the active face, such as the picture and
    // the tap context. The advert mark comes along too, but stays hidden, because IsEarning()
    // needs the active category.
    MedallionFace ending = active, complete = active;
    ending.state = EventStates::Ending;
    // The order matters: the flag is used up only once the last chance holds. It belongs to this
    // object and not to the save, and the complete face shares it.
    ending.takeNews = [this] { return IsLastChance() && !std::exchange(hasOpenedAtEnd, true); };
    ending.open = [this](auto& context) { OpenPopup<BingoEventPopup>(context); };
    complete.state = EventStates::Complete;
    complete.words = [this] { return Text("EventEndedLabelRel"); };
    complete.badge = {};
    complete.takeNews = [this] { return !std::exchange(hasOpenedAtEnd, true); };
    complete.open = [this](auto&) { OpenEndPopup(); };
    return {active, ending, complete};
}

// The first opening shows the start popup, and later ones go straight to the bingo.
void BingoEvent::OpenBingo(const std::string& context) {
    if (Saved().AlreadyShowedEventStartedPopup) return void(OpenPopup<BingoEventPopup>(context));
    auto popup = OpenPopup<BaseEventStartPopup>("Medallion", "Prefabs/UI/Popups/BingoEventStartPopup");
    popup->Fill({.banner = Picture("StartHeraldImageRel"),
                 .title = Text("BingoEventTitleRel"),
                 .description = Text("BingoEventStartInfoRel"),
                 .endsIn = Text("EventEndsInLabelRel"),
                 .ended = Text("EventEndedLabelRel")});
    popup->OnContinuePressed.Add(this, [this](bool wantsToPlay) {
        if (wantsToPlay) OpenPopup<BingoEventPopup>("BingoEventStartPopup");
    });
    // Set as soon as the popup opens, whatever the player answers. IsEarning() waits for it, so
    // levels that were won earlier bring no tickets.
    Saved().AlreadyShowedEventStartedPopup = true;
    RestockShop();
}

void BingoEvent::OpenEndPopup() {
    auto popup = OpenPopup<BaseEventEndPopup>("Medallion");
    popup->Fill({.banner = Picture("OverHeraldImageRel"),
                 .title = Text("BingoEventTitleRel"),
                 .description = Text("BingoRoundEndedInfoRel"),
                 .button = Text("BingoRoundEndedPromptRel"),
                 .ended = Text("EventEndedLabelRel")});
    // Noted only after the intro, so a popup that was cut off before can show again. From then on
    // IsLastChance() is false.
    popup->OnIntroFinished.Add(this, [this] { Saved().AlreadyShowedEventEndedPopup = true; });
}

// ---- The player's rules ----

const BingoSegmentation& BingoEvent::CurrentSegmentation() const {
    // Stands in when no rules fit the player, so callers need no null check. It is static because
    // a reference to it is returned.
    static const BingoSegmentation none;
    const BingoSegmentation* rules = data.GetAvailableSegmentation(Saved());
    return rules ? *rules : none;
}

const BingoConfiguration* BingoEvent::GetBingoConfigurationForPatternId(int patternId) const {
    const auto& patterns = CurrentSegmentation().Configuration;
    // Ids count from 1: with four patterns, 1 gives the first and 4 the last, while 0 and 5 give
    // null.
    return patternId >= 1 && patternId <= int(patterns.size()) ? &patterns[std::size_t(patternId) - 1] : nullptr;
}

// The order is that of the rules, and a pattern's id is its place in it. Saved lists hold these
// ids, so a changed order in the data would give claimed prizes to other patterns.
std::vector<std::string> BingoEvent::GetAllPatterns() const {
    std::vector<std::string> patterns;
    for (const BingoConfiguration& each : CurrentSegmentation().Configuration) patterns.push_back(each.Pattern);
    return patterns;
}

std::vector<std::string> BingoEvent::GetCompletedPatternsStrings() const {
    std::vector<std::string> patterns;
    // The id moves on inside the condition, which runs once for each pattern, claimed or not.
    for (int id = 1; const std::string& pattern : GetAllPatterns())
        if (std::ranges::count(Saved().ClaimedPatterns, id++)) patterns.push_back(pattern);
    return patterns;
}

std::string BingoEvent::CupcakePicture(const char* kind, int cupcakeId) const {
    // Kind "Cupcake" with 3 asks for "Cupcake3ImageRel". A number outside 1 to 10 is logged and
    // falls back to 1, which is in range, so the call below goes only one level deep.
    if (cupcakeId >= 1 && cupcakeId <= cupcakeKinds) return Picture(fmt::format("{}{}ImageRel", kind, cupcakeId));
    Log(LogLevel::Warn, fmt::format("{}: there is no cupcake {}", EventName, cupcakeId));
    return CupcakePicture(kind, 1);
}

std::string BingoEvent::TextWith(std::string_view key, int number) const {
    return LocalisationUtils::GetLocalisedTextWithSingleParamFromKey(Text(key), number);
}

// Draws anew with each call, so two calls for the same square may differ. Without a list it is
// cupcake 1.
int BingoEvent::DudCupcake() const {
    const std::vector<int>& kinds = CurrentSegmentation().CupcakeVisualsForDuds;
    return kinds.empty() ? 1 : ListUtils::RandomElement(kinds, random);
}

// ---- Tickets ----

std::vector<EventCollectible> BingoEvent::Collectibles() const {
    return {{.Type = tickets, .UseGenericCollectibleProcessing = true}};
}

// Narrower than CanAddCollectibles(): levels bring tickets only in the active state, after the
// start popup, and until all prizes are claimed. In the last chance tickets can still be bought,
// but not earned by levels.
bool BingoEvent::IsEarning() const {
    return Category() == EventStateCategory::Active && IsEventStarted() && IsActive()
           && Saved().AlreadyShowedEventStartedPopup && !HasCompleted();
}

int BingoEvent::GetEventCurrencyAmountForDifficulty(LevelSelectionUI difficulty) const {
    const BingoSegmentation& rules = CurrentSegmentation();
    return difficulty == LevelSelectionUI::VeryHard ? rules.BingoCurrencyEarnedPerSuperHardLevel
           : difficulty == LevelSelectionUI::Hard   ? rules.BingoCurrencyEarnedPerHardLevel
                                                    : rules.BingoCurrencyEarnedPerLevel;
}

// Buy() asks this first, so the extra case keeps the shop open after EndTime. It goes by the time
// window alone and not by IsLastChance(), whose flags may end sooner.
bool BingoEvent::CanAddCollectibles() const {
    if (Category() == EventStateCategory::Active && !IsEventEnded()) return true;
    return IsInState(EventStates::Ending) && IsWithinLastChance();
}

void BingoEvent::LevelWon(GameProgressionMode mode) {
    // The side map and mini games bring nothing, even while the event is earning.
    if (mode != GameProgressionMode::SideMap && !game.isPlayingMiniGame() && IsEarning())
        TryAddCollectibles(tickets, GetCurrencyOnLevelWon());
}

// Announces the same base amount that LevelWon() hands over, so the two must change together.
void BingoEvent::GetPotentialCollectables(WinLoseItems& items, const AcceptedIcons& accepted) const {
    if (IsEarning() && HasFlags(accepted, WinLossRewardIconFlag::Bingo))
        items.push_back(BaseEventMetaInfo::ItemOf(*this, GetCollectibleSprite(), GetCurrencyOnLevelWon()));
}

// For tickets from adverts, the shop and misses. LevelWon() doesn't come this way, because its
// tickets are to fly at home and may be doubled.
void BingoEvent::AddCurrency(int amount) { TryAddCollectibles(tickets, amount, {.isSilent = true}); }

// ---- The card ----

const std::vector<int>& BingoEvent::GetBoard() const {
    static const std::vector<int> none;
    const BingoEventSaveData& saved = Saved();
    // A negative seed means that no card has been dealt. The empty list is an answer that callers
    // must expect before they use a place as an index.
    if (saved.BingoBoardRngSeed < 0) return none;
    const int highest = CurrentSegmentation().HighestBingoNumber;
    // The card is made again only when something it follows from has changed, such as the seed in
    // the save or the highest number in the rules. A reference from an earlier call then shows the
    // new numbers.
    if (board.seed != saved.BingoBoardRngSeed || board.highest != highest
        || board.isOld != saved.UseOldBoardGenerationMethod) {
        const bool isOld = saved.UseOldBoardGenerationMethod;
        board = {saved.BingoBoardRngSeed, highest, isOld,
                 BingoCard::GenerateBoardNumbersFromSeed(saved.BingoBoardRngSeed, highest, isOld)};
    }
    return board.numbers;
}

void BingoEvent::DealBoard() {
    BingoEventSaveData& saved = Saved();
    if (saved.BingoBoardRngSeed < 0) {
        unsigned seed = 0;  // the same on all of the player's devices, so that they fill one card
        // Unsigned arithmetic wraps on long ids, with the same result everywhere. For the letters
        // "ab" it gives 97, then 31 * 97 + 98 = 3105, and so the seed 105.
        for (unsigned char letter : Id() + game.social->profile->Profile().gmId) seed = 31 * seed + letter;
        // Lies between 0 and 999, so it can't be mistaken for the negative seed of a card that
        // isn't dealt.
        saved.BingoBoardRngSeed = int(seed % 1000);
        saved.UseOldBoardGenerationMethod = false;
    }
    // The centre is free. This needs the seed from above, and because of the test a second call
    // adds nothing. NumbersToCall() then leaves the number out.
    if (!IsCovered(BingoCard::Centre)) saved.CollectedNumbers.push_back(GetBoard()[BingoCard::Centre]);
}

// The search needs the ascending order in which the card is made. Without a card the answer is
// false.
bool BingoEvent::DoesBoardContainNumber(int number) const { return std::ranges::binary_search(GetBoard(), number); }

// Needs a dealt card and a place from 0 to 24, since neither is checked here.
bool BingoEvent::IsCovered(int place) const {
    return std::ranges::count(Saved().CollectedNumbers, GetBoard()[std::size_t(place)]) > 0;
}

// Counts squares of the card and not calls: 1 after the deal, for the centre, and 25 when all are
// covered. Numbers that missed don't count.
int BingoEvent::GetBoardProgress() const {
    return int(std::ranges::count_if(
        GetBoard(), [this](int number) { return std::ranges::count(Saved().CollectedNumbers, number) > 0; }));
}

// ---- Calling numbers ----

bool BingoEvent::CanPurchaseBingoBall() const {
    // The price is for a whole batch. Rules that call no numbers are refused here, or the player
    // would pay for nothing.
    const BingoSegmentation& rules = CurrentSegmentation();
    return rules.AmountToCall > 0 && Collected() >= rules.BingoPlayCost;
}

std::vector<int> BingoEvent::NumbersToCall() const {
    std::vector<int> numbers;
    for (int number = 1; number <= CurrentSegmentation().HighestBingoNumber; ++number) {
        const bool isOnBoard = DoesBoardContainNumber(number);
        // If both debug switches are on, the winning one decides: only numbers on the card remain.
        const bool isWanted = DebugWinningNumbers ? isOnBoard : !(DebugLosingNumbers && isOnBoard);
        if (isWanted && std::ranges::count(Saved().CollectedNumbers, number) == 0) numbers.push_back(number);
    }
    return numbers;
}

bool BingoEvent::BakeNewBatch() {
    // A batch has to be called to its end, and its prizes claimed, before the next one.
    // FindPrizeToClaim() stands last because it may change the save.
    if (!CanPurchaseBingoBall() || !GetCallingNumbers().empty() || FindPrizeToClaim()) return false;
    const BingoSegmentation& rules = CurrentSegmentation();
    std::vector<int> numbers = NumbersToCall();
    if (numbers.empty()) return false;
    ListUtils::Shuffle(numbers, random);
    // Cutting a shuffled list gives a random choice without repeats. When 3 numbers are left and 5
    // are to be called, the batch has 3 at the full price; without the minimum, resize would fill
    // it up with zeros.
    numbers.resize(std::min(numbers.size(), std::size_t(rules.AmountToCall)));
    TryDeductCollectibles(tickets, rules.BingoPlayCost);
    // Stored before the save below, so that the price and the numbers it bought are written
    // together.
    Saved().CallingNumbers = std::move(numbers);
    Save("Bingo numbers bought");
    return true;
}

// Moves one number from the batch to the collected ones and returns whether it is on the card.
// False also means that the batch was empty, so a caller that loops must test the batch itself, as
// PayLeftPrizes() does.
bool BingoEvent::CallNextNumber() {
    BingoEventSaveData& saved = Saved();
    if (saved.CallingNumbers.empty()) return false;
    const int number = saved.CallingNumbers.front();
    saved.CallingNumbers.erase(saved.CallingNumbers.begin());
    saved.CollectedNumbers.push_back(number);
    const bool isHit = DoesBoardContainNumber(number);
    // A miss gives some tickets back, before the save, so that the number and its tickets are kept
    // together.
    if (!isHit) AddCurrency(CurrentSegmentation().BingoCurrencyEarnedPerDud);
    Save("Bingo number called");
    return isHit;
}

// ---- Prizes ----

// A prize that only a later version can pay holds up nothing: it is claimed unseen, and waits in the depot.  A look for
// the kitchen can't lie there, and stays unclaimed.
auto BingoEvent::FindPrizeToClaim() -> std::optional<BingoCard::CompletedPatternData> {
    // IsCovered() would otherwise reach into an empty card.
    if (GetBoard().empty()) return std::nullopt;
    BingoEventSaveData& saved = Saved();
    std::optional<BingoCard::CompletedPatternData> first;
    for (auto& pattern :
         BingoCard::GetPatternsCompleted(GetAllPatterns(), [this](int place) { return IsCovered(place); })) {
        const int id = pattern.PatternId;
        const BingoRewardInformation& prize = PrizeOf(id);
        const bool canPay = CanPay(prize);
        if (std::ranges::count(saved.ClaimedPatterns, id) || (!canPay && !prize.KitchenItemId.empty())) continue;
        if (!std::ranges::count(saved.CompletedButUnclaimedPatterns, id)) {
            saved.CompletedButUnclaimedPatterns.push_back(id);
            // Fixes the choice of the backup at the moment of completion. PrizeOf() then keeps to
            // it, even after the claim, when it no longer looks at what is unlocked.
            if (GetBingoConfigurationForPatternId(id)->Prize.RewardExclusiveAndUnlocked())
                saved.RewardUnlockedWasBackup[id] = true;
        }
        if (!canPay)
            ClaimPrize(id);
        else if (!first)
            first = std::move(pattern);
    }
    return first;
}

// Knows a pattern only after FindPrizeToClaim() has recorded it; covered squares alone don't count
// here.
bool BingoEvent::IsPatternCompleted(int patternId) const {
    return std::ranges::count(Saved().CompletedButUnclaimedPatterns, patternId) > 0
           || std::ranges::count(Saved().ClaimedPatterns, patternId) > 0;
}

const BingoRewardInformation& BingoEvent::PrizeOf(int patternId) const {
    static const BingoRewardInformation none;
    const BingoConfiguration* pattern = GetBingoConfigurationForPatternId(patternId);
    if (!pattern) return none;
    const std::map<int, bool>& backups = Saved().RewardUnlockedWasBackup;
    const bool isClaimed = std::ranges::count(Saved().ClaimedPatterns, patternId) > 0;
    const bool wasBackup = backups.contains(patternId) && backups.at(patternId);
    // Once the main prize is claimed it is itself unlocked, and without the test of isClaimed it
    // would then be shown as the backup. The result must stay a reference into the rules, because
    // MarkClaimed() compares addresses.
    return wasBackup || (!isClaimed && pattern->Prize.RewardExclusiveAndUnlocked()) ? pattern->BackupPrize
                                                                                    : pattern->Prize;
}

// Part of the receipt, as in "pattern/3". ClaimPrize() pays under this name and TakeUpClaims()
// looks for it, so both need the same form, and a changed one would no longer match earlier
// payments.
static std::string NameOfPrize(int patternId) { return fmt::format("pattern/{}", patternId); }

// If the player has left before he saw them, and comes back only after the last chance.
void BingoEvent::PayLeftPrizes() {
    while (!GetCallingNumbers().empty()) CallNextNumber();  // of a batch that he has paid for
    // The numbers are called first because they may complete more patterns. Each success moves a
    // pattern to the claimed ones, which ends the loop; after a refusal the same pattern would
    // come back forever, hence the return.
    while (const auto pattern = FindPrizeToClaim()) {
        const std::vector<RewardPayout> payouts = PrizeOf(pattern->PatternId).Payouts();
        if (!ClaimPrize(pattern->PatternId)) return;
        game.payouts->ReleasePayouts(payouts);
    }
}

// A look for the kitchen lies in the same save as the mark, and what goes into the inventory carries a receipt.
bool BingoEvent::ClaimPrize(int patternId) {
    // Only a recorded pattern can be claimed, and claiming removes it from that list, so a second
    // call does nothing.
    if (!std::ranges::count(Saved().CompletedButUnclaimedPatterns, patternId)) return false;
    const BingoRewardInformation& prize = PrizeOf(patternId);
    const GrantResult result =
        Pay(NameOfPrize(patternId), prize.Payouts(), RewardType::eAny, [&] { MarkClaimed(patternId, prize); });
    if (result == GrantResult::Refused) return false;
    EventRewardClaimedSignal claimed{.EventIdentifier = EventName};
    // A look for the kitchen may come without a quantity, and is reported as one.
    claimed.AddPayout(prize.ItemID, std::max(prize.Quantity, 1));
    Fire(claimed);
    return true;
}

void BingoEvent::TakeUpClaims() {
    // Goes through a copy, because MarkClaimed() erases from the list itself.
    for (int patternId : std::vector(Saved().CompletedButUnclaimedPatterns))
        if (IsPaidElsewhere(NameOfPrize(patternId))) MarkClaimed(patternId, PrizeOf(patternId));
    CompleteIfAllIsClaimed();  // by two devices together
}

void BingoEvent::CompleteIfAllIsClaimed() {
    // Compares counts, so no id may stand twice among the claimed ones. Without rules there are 0
    // patterns, and 0 claimed ones would otherwise complete the event.
    const std::size_t patterns = GetAllPatterns().size();
    if (HasCompleted() || patterns == 0 || Saved().ClaimedPatterns.size() < patterns) return;
    Saved().EventCompletedByPlayer = true;
    // The face of the last chance may have used this up already; now the complete face can open
    // its popup by itself once.
    hasOpenedAtEnd = false;
}

void BingoEvent::MarkClaimed(int patternId, const BingoRewardInformation& prize) {
    BingoEventSaveData& saved = Saved();
    // Compares addresses and not contents: the prize has to be the reference from PrizeOf(), as a
    // copy would always pass for the backup.
    if (&prize != &GetBingoConfigurationForPatternId(patternId)->Prize) saved.RewardUnlockedWasBackup[patternId] = true;
    std::erase(saved.CompletedButUnclaimedPatterns, patternId);
    saved.ClaimedPatterns.push_back(patternId);
    CompleteIfAllIsClaimed();
    if (!prize.KitchenItemId.empty()) KitchenCustomizationController::Find()->UnlockOption(prize.KitchenItemId);
}

// After the last prize nothing opens here, since the complete face leads to the end popup instead.
void BingoEvent::LaunchAppropriateBingoPopupAfterReward() {
    if (!HasCompleted() && !IsInState(EventStates::Terminated)) OpenPopup<BingoEventPopup>("BingoEvent_RewardPopup");
}

void BingoEvent::PlaceInKitchen(const std::string& option) {
    toPlace = option;
    // The kitchen opens only when a popup has closed. The listener removes itself at the first
    // closing, so one call here leads to one visit.
    CurrentScene().PopupManager->OnPopupClosedEvent.Add(this, &BingoEvent::OnPrizePopupClosed);
}

void BingoEvent::OnPrizePopupClosed(Ref<AbstractPopupController>) {
    CurrentScene().PopupManager->OnPopupClosedEvent.Remove(this, &BingoEvent::OnPrizePopupClosed);
    // The callback comes later, so it tests whether the event is still there before it uses it.
    OpenKitchenAt(toPlace, "Bingo Event Kitchen Item Unlock", [self = Ref(this)] {
        if (self) self->LaunchAppropriateBingoPopupAfterReward();
    });
}

// ---- Its shop ----

bool BingoEvent::CanWatchAd() const {
    const BingoEventSaveData& saved = Saved();
    // CanAddCollectibles() also holds in the last chance, so that has to be ruled out separately:
    // then tickets are sold but not given for adverts.
    return CurrentSegmentation().BingoCurrencyEarnedPerAd > 0 && saved.NextAvailableAd <= Now()
           && !saved.AlreadyShowedLastChance && !IsLastChance() && CanAddCollectibles();
}

bool BingoEvent::PayForAd() {
    const int earned = QuantityForAd();
    if (earned < 1) return false;
    AddCurrency(earned);
    // The wait counts from the payment and not from the start of the advert.
    Saved().NextAvailableAd = Now() + std::chrono::seconds(CurrentSegmentation().AdCooldownTime);
    Save("Bingo tickets for an advert");
    Fire(GiftClaimedSignal{.Context = shopContext,
                           .BoostsAdded = {{"BingoTokens", earned}},
                           .BonusGiftOffered = true,
                           .BonusGiftRedeemed = true});
    return true;
}

void BingoEvent::RestockShop() {
    constexpr Duration day = 24h;
    BingoEventSaveData& saved = Saved();
    if (Now() < saved.NextAvailableShopRestock) return;
    // Restocks fall on whole days after StartTime and not after the last visit: 50 hours in, 50 /
    // 24 gives 2, plus 1 is 3, so the next comes at 72 hours.
    saved.NextAvailableShopRestock = StartTime + day * ((Now() - StartTime) / day + 1);
    // Sets the stock and doesn't add to it, so missed days and unsold tickets don't pile up.
    saved.AvailableCurrencyInShop = CurrentSegmentation().DailyBingoCurrencyPurchaseLimit;
}

std::optional<int> BingoEvent::Stock() const {
    const BingoSegmentation& rules = CurrentSegmentation();
    const int limit =
        IsLastChance() ? rules.LastChanceBingoCurrencyPurchaseLimit : rules.DailyBingoCurrencyPurchaseLimit;
    // A limit below 1 means unlimited, which is the empty answer; a stock of 0 means sold out. The
    // limit only decides which applies, and the amount comes from the save.
    return limit < 1 ? std::nullopt : std::optional(Saved().AvailableCurrencyInShop);
}

std::vector<IEventShop::Offer> BingoEvent::ShopOffers() const {
    std::vector<IEventShop::Offer> offers;
    for (const BingoShopItemData& each : CurrentSegmentation().BingoCurrencyCoinOffers)
        offers.push_back({each.CurrencyAmount, each.Price});
    return offers;
}

EventPurchase BingoEvent::Buy(const IEventShop::Offer& offer) {
    if (!CanAddCollectibles()) return EventPurchase::Closed;
    if (!IsInStock(offer)) return EventPurchase::OutOfStock;
    // Comes last of the checks, because it takes the coins. The count of purchases serves as this
    // one's number: it rises only after payment, so a purchase that was lost before the save is
    // tried again under the same number.
    if (!TryPayCoins(offer.price, Saved().PurchasesMade)) return EventPurchase::TooFewCoins;
    ++Saved().PurchasesMade;
    AddCurrency(offer.quantity);
    // Without a limit the saved amount isn't touched, and can't fall below 0.
    if (Stock()) Saved().AvailableCurrencyInShop -= offer.quantity;
    Save("Bingo tickets bought");
    Fire(CurrencySpentSignal{offer.price, shopContext, "BingoTickets", offer.quantity, 0});
    return EventPurchase::Done;
}

// ---- What is told of it, and to testers ----

void BingoEvent::Save(const char* reason) {
    game.player->RequestWriteProgressSaveDataToExternal(reason, {.immediate = true, .forceOfflineSave = true});
}

void BingoEvent::AddToLevelReport(LevelReport& report) const {
    if (!IsEventStarted() || !IsActive()) return;
    // While the event runs but the player can't earn, for instance before he has seen the start
    // popup, the report says 0 instead of leaving the entry out.
    const int tickets = IsEarning() ? GetCurrencyOnLevelWon() : 0;
    report.Add("bingo_tokens_earned", MultiplyEventCurrencyIfNeeded(service, EventType(), tickets));
}

void BingoEvent::AddUserProperties(Json& properties) const {
    // A player without rules gets none of these properties, not even zeros.
    if (!data.GetAvailableSegmentation(Saved())) return;
    properties["bingo_event_active"] = true;
    properties["current_bingo_tokens"] = Collected();
    properties["bingo_numbers_goal"] = BingoCard::Size;
    properties["bingo_numbers_matched"] = GetBoardProgress();
    // Holds misses and also the free centre, which was never called: right after the deal it is 1,
    // like the matched number.
    properties["bingo_numbers_drawn"] = Saved().CollectedNumbers.size();
    properties["bingo_patterns_goal"] = GetAllPatterns();
    properties["bingo_patterns_earned"] = GetCompletedPatternsStrings();
}

// The seed, the tickets and the notes on backups stay, so the card keeps its numbers. Its centre
// is uncovered until DealBoard() runs again.
void BingoEvent::DebugResetEventProgress() {
    BingoEventSaveData& saved = Saved();
    for (auto* list :
         {&saved.CollectedNumbers, &saved.ClaimedPatterns, &saved.CallingNumbers, &saved.CompletedButUnclaimedPatterns})
        list->clear();
    saved.EventCompletedByPlayer = false;
}

void BingoEvent::DebugCheckForCompletedPatterns() {
    if (auto popup = CurrentScene().PopupManager->CurrentPopup().As<BingoEventPopup>())
        popup->CheckForPrizeWin(0, /*isOnStart=*/false);
}

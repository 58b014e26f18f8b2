/*
 * Shows the gift inbox as a list of rows and lets the player open one gift at a time. Show
 * subscribes to the gift controller, and UpdateGifts then matches the rows to its gifts on every
 * change. A tap goes through OpenGift, which holds the row in `opening`, and FlyToCounter, whose
 * end calls OnGiftLanded to close that row and free the slot for the next tap. `currentInboxItems`
 * and `opening` are the state these steps share, so a row must leave both when its gift is done.
 */
#include "LivesInboxPopup.h"

#include "GiftController.h"
#include "LivesServices.h"
#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/economy/rewards/RewardServices.h"
#include "game/framework/Refs.h"
#include "game/framework/time/TimerLabel.h"
#include "game/framework/widgets/ListView.h"
#include "game/menu/MenuServices.h"
#include "game/menu/topmenu/TopMenuView.h"
#include "game/save/Player.h"

void LivesInboxPopup::OnAwake() {
    Player& player = *Project().Player;
    player.TryFireFTUEAnalytic("InboxOpened", player.ReachedLevel());
    // Gifts count as seen when the popup closes, not when it opens, so rows can still be marked as
    // new while the player looks at them.
    OnPopupClosed.Add(this, [this] {
        HighlightLives(false);
        MenuServices::Current().gifts.As<GiftController>()->MarkGiftsSeen();
    });
}

// With 90 seconds left this gives 90 s; with 0 or fewer it gives -1 s, which switches the timer to
// its second text.
static Duration TimeUntilAsking() {
    const std::int64_t seconds = Project().LivesServices->secondsUntilAsking();
    return std::chrono::seconds(seconds > 0 ? seconds : -1);  // a timer ends below 0
}

void LivesInboxPopup::Show() {
    AbstractPopupController::Show();
    Event<>& onGiftsUpdated = MenuServices::Current().gifts.As<GiftController>()->OnGiftsUpdatedEvent;
    // Removing the handler before adding it keeps one subscription however often Show runs;
    // otherwise a single change would update the list several times.
    onGiftsUpdated.Remove(this, &LivesInboxPopup::UpdateGifts);
    onGiftsUpdated.Add(this, &LivesInboxPopup::UpdateGifts);
    const bool canAsk = bool(Project().LivesServices->goToClanChat);
    askForLivesButton->SetActive(canAsk);
    hint->SetActive(!canAsk);
    timeUntilAsking->SetupTimerVerbose(TimeUntilAsking, TimeFormatType::LongVariable, "Prompt[Inbox_AskForLives]",
                                       "Prompt[Inbox_NextAsk]");
    HighlightLives(true);
    UpdateGifts();
}

// Does nothing where the top menu has no heart counter.
void LivesInboxPopup::HighlightLives(bool isHighlighted) {
    if (auto counter = TopMenuController::GetTopMenu().FindView("Heart")) counter->ShowHighlighted(isHighlighted);
}

// ---- The list ----

void LivesInboxPopup::UpdateGifts() {
    const std::vector<GiftInventoryModel> gifts = MenuServices::Current().gifts.As<GiftController>()->GetGifts();
    // Walks over a copy, because CloseRow erases from `currentInboxItems` during the loop. The row
    // in `opening` is spared even if its gift has left the inbox, since OnGiftLanded closes it.
    // With rows A and B and gifts B and C, A closes, B stays untouched and C gets a new row below.
    for (Ref<InboxItem> row : std::vector(currentInboxItems))
        if (row != opening && std::ranges::count(gifts, row->Gift().GiftID, &GiftInventoryModel::GiftID) == 0)
            CloseRow(row);
    auto idOfRow = [](const Ref<InboxItem>& row) { return row->Gift().GiftID; };
    for (const GiftInventoryModel& gift : gifts)
        if (std::ranges::count(currentInboxItems, gift.GiftID, idOfRow) == 0) AddRow(gift);
    list->ShowRows();
}

void LivesInboxPopup::AddRow(const GiftInventoryModel& gift) {
    Ref<InboxItem> row = currentInboxItems.emplace_back(inboxItemPrefab.Create(list->Rows()));
    row->SetMailItem(gift, MenuServices::Current().gifts.As<GiftController>()->senders);
    row->OnAccepted.Add(this, [this, row] { OpenGift(row); });
    // A closed row leaves `currentInboxItems` at once but stays in the list during its animation,
    // so the list is laid out again when the row is really gone.
    row->OnRemoved.Add(this, [this] { list->ShowRows(); });
}

// The row is taken by value so that the erase can't invalidate it. A second call for the same row
// finds nothing to erase and plays no second animation.
void LivesInboxPopup::CloseRow(Ref<InboxItem> row) {
    if (std::erase(currentInboxItems, row) > 0) row->PlayCloseAnimation();
}

// ---- Opening a gift ----

void LivesInboxPopup::OpenGift(Ref<InboxItem> row) {
    if (opening || IsClosing()) return;
    // Set before the gift is opened, so that an UpdateGifts running during the call leaves this
    // row alone.
    opening = row;
    switch (
        MenuServices::Current().gifts.As<GiftController>()->OpenGift(row->Gift().GiftID, /*addToCurrencyBlock=*/true)) {
    // Paid and Claimed leave `opening` set for OnGiftLanded, which a paid gift reaches after its
    // flight and a claimed one directly.
    case OpenGiftResult::Paid: row->PlayOpenAnimation(); return FlyToCounter(*row);
    case OpenGiftResult::Claimed: return OnGiftLanded();
    case OpenGiftResult::LivesAreFull: row->PlayLivesFullAnimation(); break;
    case OpenGiftResult::LivesAreInfinite: row->PlayLivesInfiniteAnimation(); break;
    case OpenGiftResult::Refused: break;
    }
    // Only gifts that were not opened get here; their row stays and can be tapped again.
    opening = nullptr;
}

void LivesInboxPopup::FlyToCounter(const InboxItem& row) {
    const GiftInventoryModel& gift = row.Gift();
    Ref<SceneObject> counter = RewardPayoutCollectionHelper::CounterOf(gift.giftedItemID);
    const PayoutFlight flight = {
        .payout = {gift.giftedItemID, gift.giftedItemValue},
        .start = {row.FlightStart(), row.FlightStart()->Position()},
        .end = {.object = counter ? counter : RewardPayoutCollectionHelper::CounterOf("Heart")},
        .spacing = animationDelay};
    // The flight can outlast the popup, so the callback checks that it still exists.
    RewardServices::Current().payouts->Fly({flight}, [self = Ref(this)] {
        if (self) self->OnGiftLanded();
    });
}

void LivesInboxPopup::OnGiftLanded() {
    // `opening` is emptied before the row closes, and a call with nothing open has no effect.
    if (opening) CloseRow(std::exchange(opening, nullptr));
}

void LivesInboxPopup::OnAskForLivesPressed() {
    // A copy of the function, still usable after Close. The event is raised before closing so that
    // the lives popup underneath can leave the queue instead of coming back into view.
    const auto goToClanChat = Project().LivesServices->goToClanChat;
    if (IsClosing() || !goToClanChat) return;
    OnGoingToSocialTab.Raise();
    Close(false);
    goToClanChat();
}

// The samples are only rows: they are not in the inbox, and pay nothing.
void LivesInboxPopup::InitWithSpoofData() {
    using enum RewardType;
    const std::pair<std::string, RewardType> senders[] = {
        {"Info[Inbox_XPLevelUp]", ePlayerXP},      {"Marisol", eExtraLives},
        {"Info[Inbox_DailyReward]", eDailyReward}, {"Info[Inbox_Shop]", eBoughtInShop},
        {"Info[Inbox_ZorbelGift]", eLevelReward},  {"Info[Inbox_VIPChefLeague]", eVIPLeaguePosition}};
    // The sender's text also serves as the gift's ID, so the rows stay distinct. The size is read
    // before the row is added: starting from an empty list, sizes 0 and 1 make the first two rows
    // new, and the rest are not.
    for (const auto& [sender, type] : senders)
        AddRow({.GiftID = sender,
                .senderID = sender,
                .senderName = type == eExtraLives ? sender : "",
                .giftedItemID = "Heart",
                .giftedItemValue = 1,
                .isLocal = type != eExtraLives,
                .rewardType = type,
                .isNew = currentInboxItems.size() < 2});
    list->ShowRows();
}

void LivesInboxPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("inboxItemPrefab", inboxItemPrefab).Required();
    fields("list", list).Required();
    fields("askForLivesButton", askForLivesButton).Required();
    fields("timeUntilAsking", timeUntilAsking).Required();
    fields("hint", hint).Required();
    // Not required, as it has a default of 0.1 seconds.
    fields("animationDelay", animationDelay);
    fields.Operation("OnAskForLivesPressed", &LivesInboxPopup::OnAskForLivesPressed).Required();
}

/*
 * Turns each ChatEntry into what its line in the list displays. Setup stores the entry first,
 * fills the face and the time, and then calls Show, which each kind of line implements from the
 * stored entry; so Show may run again at any time without new data. The line of a request for
 * lives also sends the player's help, pays him a coin for it and raises ChatUpdatedEvent, upon
 * which the page sets up its lines anew.
 */
#include "ClanChatEntry.h"

#include "ChatController.h"
#include "ClanLifeRequests.h"
#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/economy/rewards/RewardServices.h"
#include "game/framework/Refs.h"
#include "game/framework/text/LocalizationManager.h"
#include "game/social/clans/ClanFlow.h"
#include "game/social/clans/popups/ClanTexts.h"
#include "game/social/profile/PlayerProfileManager.h"

static constexpr float widestText = 760, narrowestText = 330, paddingOfBubble = 84;
static constexpr int helpsOfFullBar = 5;

void ClanChatEntry::Setup(const ChatEntry& data) {
    entry = data;
    const ServerPlayerProfile& author = entry.author;
    const auto& clan = SocialServices::Current().clans->CurrentClan();
    // The crown is worked out at each Setup, so it moves to another member's lines when the clan's
    // owner changes. Without a current clan nobody wears one.
    if (chatFace) {
        chatFace->Show(SocialServices::Current().profile->PictureOf(author.icon), author.level);
        chatFace->SetCrowned(clan && clan->owner == author.gmId);
    }
    PopulateTime();
    Show();
}

void ClanChatEntry::Describe(Fields& fields) {
    fields("chatFace", chatFace);
    fields("chatText", chatText).Required();
    fields("chatTime", chatTime).Required();
    fields.Operation("OnChatEntryPressed", &ClanChatEntry::OnChatEntryPressed);
}

void ClanChatentryNotificationChat::Show() {
    chatName->text = entry.isOwn ? entry.author.displayName : ShownName(entry.author);
    // Hiding a member's name hides his words too. The player's own lines skip that test and keep
    // his name and text.
    chatText->text = entry.isOwn || !IsNameHidden(entry.author)
                         ? Project().ChatController->TextOf(entry)
                         : LocalisationUtils::GetLocalisedTextFromKey("Info[Message_Muted]");
    // The 130 is room in the heading beside the name. A text 200 wide under a name 150 wide gives
    // max(200, 280) = 280, which is raised to 330; with the padding the bubble is 414 wide. The
    // widest is 760 + 84 = 844. A label without a preferred size counts as 0.
    const float text = chatText->PreferredSize(widestText).value_or(Vec2()).x;
    const float heading = chatName->PreferredSize(widestText).value_or(Vec2()).x + 130;
    chatBubble->width = std::clamp(std::max(text, heading), narrowestText, widestText) + paddingOfBubble;
}

void ClanChatentryNotificationChat::Describe(Fields& fields) {
    ClanChatEntry::Describe(fields);
    fields("chatName", chatName).Required();
    fields("chatBubble", chatBubble).Required();
}

void ClanChatEntryNotificationSystem::Show() {
    // Any type but AdminClanPlayerJoined reads as a departure, so a further kind of notice would
    // need its own case here.
    const char* key = entry.message.MessageType == ChatMessageType::AdminClanPlayerJoined
                          ? "Info[Clans_Chat_PlayerJoin]"
                          : "Info[Clans_Chat_PlayerLeave]";
    chatText->text = LocalisationUtils::GetLocalisedTextFromKey(key, {ShownName(entry.author)});
}

// ---- Lives ----

void ClanChatEntryNotificationLives::Show() {
    const int helps = int(entry.request.attributes.contributors.size());
    chatText->text = LocalisationUtils::GetLocalisedTextFromKey(
        "Info[Clans_Chat_PlayerAskLives]", {entry.isOwn ? entry.author.displayName : ShownName(entry.author)});
    // Three contributors fill the bar to 0.6 and read "3/5". Without the cast the division would
    // be one of integers and give 0 until the fifth help.
    fulfillmentBar->fill = float(helps) / helpsOfFullBar;
    fillingText->text = fmt::format("{}/{}", helps, helpsOfFullBar);
    if (helpButton)
        helpButton->interactable = isInteractable && !ServiceManager::Get<ClanLifeRequests>()->HasHelped(entry.request);
}

void ClanChatEntryNotificationLives::OnHelpButtonPressed() {
    const ClanLifeRequests& lives = *ServiceManager::Get<ClanLifeRequests>();
    if (!isInteractable) return;
    // While lives.IsClanHopping() holds, no help is sent; the player is told how long he has to
    // wait instead.
    if (!lives.IsClanHopping()) return void(Help());
    helpTooSoonLabel->LocaliseWithKey(
        "Info[Clans_HelpCooldown]", {LocalizationManager::LocalizeTimeSpan(
                                        std::chrono::seconds(lives.GetTimeUntilHelp()), TimeFormatType::LongVariable)});
    tooSoon->Play("ChatLivesHelpTooSoon");
}

Task<> ClanChatEntryNotificationLives::Help() {
    // Set and shown before the first wait, so that the button is off and a second press can't send
    // the same help again.
    isInteractable = false;
    Show();
    livesBar->Play("LivesBounceAnim");
    // The list may destroy this line while the reply is on its way. From then on members may be
    // touched only after self has been tested.
    const Ref<ClanChatEntryNotificationLives> self = this;
    const ClanReply<bool> reply = co_await ServiceManager::Get<ClanLifeRequests>()->PutFulfilGiftRequest(entry.request);
    // The coin is owed even if the line is gone; then it is paid out without flying from the
    // button. A reply that is done but carries false earns none.
    if (reply.IsDone() && reply.data)
        self ? self->FlyCoin() : RewardServices::Current().payouts->ReleasePayouts({{"Coin", 1}});
    // Told before self is tested, so the player hears of a failure even when the line no longer
    // exists.
    ClanFlow::TellFailure(reply.outcome, ClanErrorType::eGeneral);
    if (!self) co_return;
    // Show is not called here: the event leads the page to set up the lines again, and HasHelped
    // then decides whether the button comes back on. After a failure he can thus try again.
    isInteractable = true;
    Project().ChatController->ChatUpdatedEvent.RaiseGuarded("a help");
}

void ClanChatEntryNotificationLives::FlyCoin() {
    RewardServices::Current().payouts->CollectPayouts({{"Coin", 1}}, {helpButton->Object().Position()},
                                                      &helpButton->Object(), [] {});
}

void ClanChatEntryNotificationLives::Describe(Fields& fields) {
    ClanChatEntry::Describe(fields);
    fields("helpButton", helpButton);
    fields("fulfillmentBar", fulfillmentBar).Required();
    fields("fillingText", fillingText).Required();
    fields("helpTooSoonLabel", helpTooSoonLabel).Required();
    fields("livesBar", livesBar).Required();
    fields("tooSoon", tooSoon).Required();
    fields.Operation("OnHelpButtonPressed", &ClanChatEntryNotificationLives::OnHelpButtonPressed);
}

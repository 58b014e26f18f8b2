/*
 * Runs the chat's page: it connects the log, the list of lines, the requests for lives and the
 * popup for writing. Events from the chat, the clan, the mutes and the profile only set
 * needsUpdate; Update then refills the list at most once a frame, and only while the page is open.
 * The buttons follow the current state in every such frame. A message goes from
 * OnChatButtonPressed through ChatPreview to SendText, and previewChatText holds it until it has
 * been sent.
 */
#include "ClanChatTabContent.h"

#include "ChatController.h"
#include "ChatPreview.h"
#include "ClanChatListView.h"
#include "ClanJoinRequestPopup.h"
#include "ClanLifeRequests.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/signals/Fire.h"
#include "game/framework/signals/SocialSignals.h"
#include "game/framework/text/LocalizationManager.h"
#include "game/save/Player.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/page/MyClanInfoPanel.h"
#include "game/social/clans/popups/ClansErrorPopup.h"
#include "game/social/popups/ModerationPopups.h"
#include "game/social/profile/PlayerProfileManager.h"
#include "packages/profanityfilterservice/MuteService.h"

void ClanChatTabContent::Created() {
    chat = Project().ChatController;
    if (!chat) return;  // shown by itself
    lives = ServiceManager::Get<ClanLifeRequests>();
    chat->ChatUpdatedEvent.Add(this, &ClanChatTabContent::QueueUpdate);
    const SocialServices& social = SocialServices::Current();
    social.mutes->OnPlayerMutedChanged.Add(this, &ClanChatTabContent::QueueUpdate);
    for (Event<>* own : {&social.profile->OnPlayerNameChanged, &social.profile->OnPlayerIconChanged})
        own->Add(this, &ClanChatTabContent::QueueUpdate);
    Project().SignalBus->Subscribe<ChatOptionChangedSignal>(this, &ClanChatTabContent::OnOtherLog);
    social.clans->OnLeftClanEvent.Add(this, &ClanChatTabContent::OnOtherLog);
    // This fetch is not stored in fetchingRequests, so pulling at the end of the list doesn't make
    // a complete log count as incomplete again.
    chatContent->ScrollListRequestsUpdate.Add(this, [this] { (void)lives->GetListOfGiftRequest(); });
}

// That of another clan; or the messages come back, and belong between the lines that stayed.
void ClanChatTabContent::OnOtherLog() {
    chatContent->BeginAnew();
    QueueUpdate();
}

void ClanChatTabContent::PreLoad() {
    fetchingRequests = lives->GetListOfGiftRequest();
    chat->Update(0);  // which connects it
}

void ClanChatTabContent::Opened() {
    // Events that came while the page was closed had no effect on the list yet, so it is refilled
    // in any case.
    isOpen = needsUpdate = true;
    fetchingRequests = lives->GetListOfGiftRequest();
    chatContent->ForceBottomScroll();
    if (!AreBansKnown()) (void)SocialServices::Current().profile->RunSyncTask();  // until then he can't write
}

void ClanChatTabContent::Closed() { isOpen = false; }

void ClanChatTabContent::Update(float seconds) {
    // The controller gets its time from here, so a closed page doesn't drive it, apart from the
    // one call in PreLoad.
    if (!isOpen) return;
    chat->Update(seconds);
    // The flag is cleared before the list is filled, so a change reported meanwhile isn't lost but
    // leads to another refill in the next frame.
    if (std::exchange(needsUpdate, false)) UpdateChat();
    UpdateButtons();
}

void ClanChatTabContent::UpdateChat() {
    // The log counts as complete once the chat is online and the requests have been fetched. Until
    // then messages and requests may arrive in any order, and the list keeps sorting its lines by
    // time. With no log at all it shows that it is loading.
    if (chat->HasLog())
        chatContent->PopulateList(chat->ActiveItems(), chat->IsOnline() && fetchingRequests.IsEnded());
    else
        chatContent->SetLoading();
}

void ClanChatTabContent::UpdateButtons() {
    const ClanController& clans = *SocialServices::Current().clans;
    // For members other than the owner the count is 0, which hides the button.
    const std::size_t requests = clans.IsLocalPlayerOwnerOfCurrentClan() ? clans.CacheClanJoinRequests().size() : 0;
    requestButton->Object().SetActive(requests > 0);
    requestLabel->text = std::to_string(requests);

    // A player who may not write sees neither button; otherwise exactly one of the two is active.
    // The working one also waits until his bans are known, whereas the header's count depends on
    // the connection alone.
    const bool mayChat = clans.MayWrite(), isOnline = chat->IsOnline() && AreBansKnown();
    chatButton->SetActive(mayChat && isOnline);
    chatInactiveButton->SetActive(mayChat && !isOnline);
    chatHeader->ShowOnline(chat->IsOnline() ? chat->ConnectedPlayerCount() : 0);

    // Asking needs both an elapsed wait and a finished connection. With wait at 0 the inactive
    // button can only be due to connecting, hence that text; with 90 seconds left the label gives
    // the time instead.
    const std::int64_t wait = lives->SecondsUntilAsking();
    const bool mayAsk = wait == 0 && !SocialServices::Current().isConnecting();
    livesButton->Object().SetActive(mayAsk);
    livesInactiveButton->SetActive(!mayAsk);
    livesTimerLabel->text =
        wait == 0 ? LocalisationUtils::GetLocalisedTextFromKey("Info[Chat_Connecting]")
                  : LocalizationManager::LocalizeTimeSpan(std::chrono::seconds(wait), TimeFormatType::LongVariable);
}

// ---- Lives ----

void ClanChatTabContent::PostGiftRequest() {
    // A press while connecting, or while an earlier request is being posted, does nothing, so one
    // request isn't posted twice.
    if (SocialServices::Current().isConnecting() || lives->IsPosting()) return;
    if (lives->IsInboxFull()) return buttonAlerts->Play("LivesFullAlert");
    (void)AskForLives();
}

Task<> ClanChatTabContent::AskForLives() {
    ClanFlow::TellFailure(co_await lives->PostGiftRequest(), ClanErrorType::eGeneral);
}

// ---- Writing ----

void ClanChatTabContent::OnChatButtonPressed() {
    // The player's own switch is tested before a ban: with the chat switched off he gets that
    // alert, and no signal is fired.
    if (!chat->IsSwitchedOn()) return buttonAlerts->Play("ChatMutedAlert");
    if (const BanModel* ban = FindBan(EBanInfoType::eChat)) {
        // A ban without an end is reported as permanent.
        Fire(AntiSocialBehaviourSignal{.Context = "Chat", .IsPermanent = !ban->End()});
        return BanInfoPopup::Open(EBanInfoType::eChat);
    }
    auto input = LoadScreen<ChatPreview>(ChatPreview::PopupPath);
    input->Setup(previewChatText);
    // Both handlers write previewChatText: Keep stores the field as it stands when closing begins,
    // SendText the checked text, which it clears after success.
    input->TextEditFinishedEvent.Add(this, &ClanChatTabContent::SendText);
    input->TextKept.Add(this, &ClanChatTabContent::Keep);
    CurrentScene().PopupManager->Open(input);
    input->ActivateInputField();
}

// What is not sent is there again when he next writes.
void ClanChatTabContent::SendText(const std::string& text) {
    const TypedText::Result checked = SocialServices::Current().texts.Check(text, TypedText::Kind::Message);
    // Stored before the verdict is looked at, so each way out below leaves the text for the next
    // attempt, except success.
    previewChatText = checked.text;
    // A text of the wrong length is dropped without a popup.
    if (checked.verdict == TypedText::Verdict::WrongLength) return;
    if (checked.verdict == TypedText::Verdict::Rude) return void(RefuseText());
    const SentMessageResult result = chat->SendMessage(checked.text);
    if (result == SentMessageResult::Success) return previewChatText.clear();
    if (result == SentMessageResult::NotConnected) return ClanFlow::ThrowErrorPopup(ClanErrorType::eConnection);
    // Every result other than Success and NotConnected ends here and is explained as too many
    // messages.
    auto popup = LoadScreen<ClansErrorPopup>(ClansErrorPopup::PopupPath);
    popup->SetupTooManyMessages();
    CurrentScene().PopupManager->Open(popup);
}

Task<> ClanChatTabContent::RefuseText() {
    Fire(ClanChatMessageSentSignal{.BlockedByProfanityFilter = true});
    const Ref<ClanChatTabContent> self = this;
    co_await ProfanityDetectedPopup::OpenAndWait(TypedText::Kind::Message);
    // Goes through the button's handler, not straight to the popup, so the switch and the bans are
    // tested again before he gets his kept text back to edit. The page may have gone while the
    // notice was open.
    if (self) self->OnChatButtonPressed();
}

void ClanChatTabContent::OnRequestButtonPressed() { (void)ClanJoinRequestPopup::OpenForFirst(); }

void ClanChatTabContent::Describe(Fields& fields) {
    fields("chatContent", chatContent).Required();
    fields("chatHeader", chatHeader).Required();
    fields("livesButton", livesButton).Required();
    fields("livesInactiveButton", livesInactiveButton).Required();
    fields("livesTimerLabel", livesTimerLabel).Required();
    fields("requestButton", requestButton).Required();
    fields("requestLabel", requestLabel).Required();
    fields("chatButton", chatButton).Required();
    fields("chatInactiveButton", chatInactiveButton).Required();
    fields("buttonAlerts", buttonAlerts).Required();
    fields.Operation("PostGiftRequest", &ClanChatTabContent::PostGiftRequest).Required();
    fields.Operation("OnChatButtonPressed", &ClanChatTabContent::OnChatButtonPressed).Required();
    fields.Operation("OnRequestButtonPressed", &ClanChatTabContent::OnRequestButtonPressed).Required();
}

/*
 * Turns a player, a clan or a chat message into a Report, which carries the question, the call
 * that sends it and what to do afterwards. The popup asks the question, and confirming hands the
 * Report over to Send. That waits for the answer, closes the popup and shows a failure, if there
 * was one. Send owns its copy of the Report, because the popup may be gone before the answer is
 * there.
 */
#include "ReportPopups.h"

#include "ModerationPopups.h"
#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/social/chat/ChatController.h"
#include "game/social/clans/ClanController.h"
#include "game/social/clans/ClanFlow.h"
#include "game/social/clans/popups/ClanTexts.h"
#include "game/social/profile/PlayerProfileManager.h"
#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/profanityfilterservice/ProfanityFilterService.h"

// Keeps the text as it was written beside its filtered form, since a report carries both.
static AbuseReports::Text Filtered(FilterMode mode, const std::string& text) {
    return {text, ServiceManager::Get<ProfanityFilterService>()->ReplaceAll(mode, text)};
}

static AbuseReports& Reports() { return *ServiceManager::Get<AbuseReports>(); }

void ConfirmReportPopup::OpenForPlayer(const ServerPlayerProfile& player) {
    const AbuseReports::Text name = Filtered(FilterMode::Regular, player.displayName);
    // The ticket is worded here, with the filtered name only.
    const std::string ticket = LocalisationUtils::GetLocalisedTextFromKey("Info[Report_PlayerTicket]", {name.filtered});
    // Capturing by value copies the profile behind the reference too, so the caller's object
    // needn't outlive the popup.
    Open({.question = "Info[Report_Player]",
          .name = ShownName(player),
          .errorText = "Info[Report_AgainPlayer]",
          .send = [=] { return Reports().ReportPlayerNameAsync(player.gmId, name, ticket); }});
}

void ConfirmReportPopup::OpenForClan(const ClanDataModel& clan) {
    const AbuseReports::Text name = Filtered(FilterMode::Regular, clan.name),
                             description = Filtered(FilterMode::Regular, clan.description);
    Open({.question = "Info[Report_Clan]", .name = ShownName(clan), .errorText = "Info[Report_AgainClan]", .send = [=] {
              return Reports().ReportClanNameOrDescriptionAsync(clan.id, name, description);
          }});
}

// The message stays hidden for this player, even if the report has failed.
void ConfirmReportPopup::OpenForMessage(const ChatEntry& entry) {
    const ChatMessage message = entry.message;
    // Taken when the popup opens, so the report names this clan even if the player changes clans
    // before he confirms.
    const std::string clan = SocialServices::Current().clans->CurrentClanId();
    Open({.question = "Info[Report_Message]",
          .name = ShownName(entry.author),
          .errorText = "Info[Report_AgainMessage]",
          .send =
              [=] {
                  return Reports().ReportClanChatMessageAsync(message.MessageId, clan, message.PlayerId,
                                                              {message.Message, message.FilteredMessage},
                                                              message.Flagged);
              },
          .onSent = [id = message.MessageId] { Project().ChatController->ReportMessage(id); }});
}

void ConfirmReportPopup::Open(Report report) {
    CurrentScene().PopupManager->OpenInPlaceOfCurrent<ConfirmReportPopup>(std::move(report));
}

void ConfirmReportPopup::Setup(Report given) {
    report = std::move(given);
    description->text = LocalisationUtils::GetLocalisedTextFromKey(report.question, {report.name});
}

void ConfirmReportPopup::InitWithSpoofData() { Setup({.question = "Info[Report_Player]", .name = "Paprika"}); }

void ConfirmReportPopup::OnConfirmButtonPressed() {
    // The exchange leaves an empty report behind, so a second press finds nothing to send. The
    // same test makes the button do nothing for the sample of InitWithSpoofData, which has no
    // send.
    if (report.send) (void)Send(this, std::exchange(report, {}));
}

// Only a repeated report gets the text chosen for its kind; a ban opens its own popup, and other
// errors the general one. Success must not come here, as it would end in the general error.
static void ShowFailure(ReportResult result, const std::string& errorText) {
    if (result == ReportResult::ErrorReportBanActive) return BanInfoPopup::Open(EBanInfoType::eReport);
    if (result != ReportResult::ErrorAlreadyReported) return ClanFlow::ThrowErrorPopup(ClanErrorType::eGeneral);
    CurrentScene().PopupManager->OpenAbove<ReportErrorPopup>(errorText);
}

static Task<ReportResult> ResultOf(std::function<Task<ReportResult>()> send) {
    co_await ServiceManager::Get<ConnectivityService>()->UntilMayAsk();
    const ReportResult result = co_await send();
    // BanInfoPopup looks the ban up while it is set up, so the profile has to be synchronised
    // before the result goes back to ShowFailure.
    if (result == ReportResult::ErrorReportBanActive)  // the device may not know yet how long it lasts
        co_await SocialServices::Current().profile->RunSyncTask();
    co_return result;
}

Task<> ConfirmReportPopup::Send(Ref<ConfirmReportPopup> self, Report report) {
    // Kept in a variable because it is needed twice: EndsInSight watches it, and its result is
    // read afterwards.
    const Task<ReportResult> sending = ResultOf(report.send);
    const bool isInSight = co_await SocialServices::Current().clanFlow->EndsInSight(sending);
    // The reference is empty if the popup no longer exists. Closing comes before ShowFailure, so
    // that the popup with the error doesn't meet this one still open.
    if (self) self->Close(false);
    report.onSent();
    // If the end did not come in sight, the task isn't awaited any further, and the player gets
    // the general error.
    const ReportResult result = isInSight ? co_await sending : ReportResult::ErrorGeneric;
    if (result != ReportResult::Success) ShowFailure(result, report.errorText);
}

void ConfirmReportPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("description", description).Required();
    fields.Operation("OnConfirmButtonPressed", &ConfirmReportPopup::OnConfirmButtonPressed).Required();
}

void ReportErrorPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("description", description).Required();
}

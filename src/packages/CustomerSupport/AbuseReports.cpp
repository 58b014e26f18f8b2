/*
 * Sends reports about names, clans and chat messages to the moderation service and then opens a
 * support conversation about them. The public methods only describe a report: what must be
 * present, how to send it and what support gets to see. File then takes each one through the same
 * steps, from the ban check to the conversation. A step that fails ends the report with its own
 * result, and no conversation opens.
 */
#include "AbuseReports.h"

#include "packages/gamemanager/GMModerationService.h"
#include "packages/gamemanager/GMPlayerProfileService.h"

Task<ReportResult> AbuseReports::ReportPlayerNameAsync(std::string playerId, Text name, std::string message) {
    return File(
        {.required = {playerId, name.written, name.filtered},
         .send = [=, this] { return s.moderation->PostReportPlayerAsync(playerId, name.written, name.filtered); },
         .metadata = {{"Reported Player Id", playerId},
                      {"Reported Player Name", name.written},
                      {"Reported Player Filtered Name", name.filtered}},
         .tag = "username_abuse",
         .message = message});
}

Task<ReportResult> AbuseReports::ReportClanNameOrDescriptionAsync(std::string clanId, Text name, Text description) {
    // The description is not required, so a clan without one can still be reported.
    return File({.required = {clanId, name.written, name.filtered},
                 .send =
                     [=, this] {
                         return s.moderation->PostReportClanAsync(clanId, name.written, name.filtered,
                                                                  description.written, description.filtered);
                     },
                 .metadata = {{"Reported Clan Id", clanId},
                              {"Reported Clan Name", name.written},
                              {"Reported Filtered Clan Name", name.filtered},
                              {"Reported Clan Description", description.written},
                              {"Reported Filtered Clan Description", description.filtered}},
                 .tag = "clan_namedescription_abuse",
                 .message = fmt::format("Hello, I would like to report the following clan:\nName: {}\nDescription: {}",
                                        name.filtered, description.filtered)});
}

Task<ReportResult> AbuseReports::ReportClanChatMessageAsync(std::string messageId, std::string clanId,
                                                            std::string senderPlayerId, Text message, bool flagged) {
    // The clan and the sender are required although the request leaves them out: they reach
    // support through the metadata.
    return File({.required = {messageId, clanId, senderPlayerId, message.written, message.filtered},
                 .send =
                     [=, this] {
                         return s.moderation->PostReportChatMessageAsync(messageId, message.written, message.filtered);
                     },
                 .metadata = {{"Reported Message Id", messageId},
                              {"Reported Clan Id", clanId},
                              {"Reported Sender Id", senderPlayerId},
                              {"Reported Message", message.written},
                              {"Reported Filtered Message", message.filtered},
                              {"Reported Message Flagged", TrueOrFalse(flagged)}},
                 .tag = "clan_chatmessage_abuse",
                 .message = "Hello, I would like to report the following chat message:\n" + message.filtered});
}

// Takes the report by value, so that the coroutine owns it, and the function it sends with, across
// every wait.
Task<ReportResult> AbuseReports::File(Report report) {
    using enum ReportResult;
    // Comes first, so a banned player gets this answer even for an incomplete report, and nothing
    // is sent.
    if (co_await IsUserBannedFromReportAsync()) co_return ErrorReportBanActive;
    if (std::ranges::any_of(report.required, &std::string::empty)) co_return ErrorMissingData;
    const SimpleResponse answer = co_await report.send();
    // Two status codes have results of their own; any other error, such as 500, becomes
    // ErrorGeneric.
    if (answer.WasError)
        co_return answer.StatusCode == 409 ? ErrorAlreadyReported
        : answer.StatusCode == 422         ? ErrorUnprocessableId
                                           : ErrorGeneric;
    OpenConversation(report);
    co_return Success;
}

Task<bool> AbuseReports::IsUserBannedFromReportAsync() {
    // A ban counts only if a profile could be loaded and shows one in force now. Without
    // initialised profiles, or after a failed load, the player may report.
    if (!s.profiles->Initialised()) co_return false;
    const GetPlayerProfileResponse profile = co_await s.profiles->TryLoadRemoteAsync();
    co_return !profile.WasError && profile.reportBan && profile.reportBan->IsInForce(s.time->UtcNow());
}

// When the player leaves it, the support service logs him in as himself again.
void AbuseReports::OpenConversation(const Report& report) {
    const std::string player = s.playerId();
    // Player "p7" at second 1000 becomes "p7_report1000", so reports made in different seconds
    // have different identities. Without a player id the name starts with "AnonymousReporter".
    SupportIdentity reporter = {.UserID = fmt::format("{}_report{}", player.empty() ? "AnonymousReporter" : player,
                                                      s.time->UtcNow().ToEpochSeconds()),
                                .Metadata = report.metadata,
                                .Tags = {report.tag}};
    AddDefaultMetadata(reporter);
    // Must come before the conversation is shown, so that it opens under the identity of the
    // report.
    s.provider->Login(reporter);
    s.provider->ShowConversation(report.message);
}

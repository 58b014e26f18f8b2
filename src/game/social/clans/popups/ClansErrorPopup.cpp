/*
 * Turns an error of clans into a heading, a badge and a sentence. Setup sorts the error into one
 * of three cases, no connection, no answer or a refused operation, and SetupTooManyMessages adds a
 * fourth that has no error type. ShowHeading keeps exactly one of the two badges active.
 */
#include "ClansErrorPopup.h"

#include "game/framework/text/LocalisationUtils.h"

static const char* ReasonOf(ClanErrorType error) {
    static const std::map<ClanErrorType, const char*> reasons = {
        {ClanErrorType::eJoin, "Info[Clans_ErrorJoinTeam]"},
        {ClanErrorType::eCreate, "Info[Clans_ErrorCreateTeam]"},
        {ClanErrorType::eEdit, "Info[Clans_ErrorUpdateTeam]"},
        {ClanErrorType::eLeave, "Info[Clans_ErrorLeaveTeam]"},
        {ClanErrorType::eKick, "Info[Clans_ErrorKickPlayer]"},
        {ClanErrorType::ePromote, "Info[Clans_ErrorPromotePlayer]"}};
    auto reason = reasons.find(error);
    // An error without an entry, such as eGeneral, gets the general reason instead of failing.
    return reason == reasons.end() ? "Info[Clans_ErrorOther]" : reason->second;
}

void ClansErrorPopup::ShowHeading(bool isConnection, const std::string& titleKey) {
    title->text = titleKey;
    connectionErrorBadge->SetActive(isConnection);
    undefinedErrorBadge->SetActive(!isConnection);
}

void ClansErrorPopup::Setup(ClanErrorType error) {
    if (error == ClanErrorType::eConnection) {
        ShowHeading(true, "Heading[Clans_NoConnection]");
        return description->LocaliseWithKey("Info[Clans_NoConnection]");
    }
    // A missing answer shares the connection badge but keeps the general heading.
    const bool isUnanswered = error == ClanErrorType::eNoAnswer;
    ShowHeading(isUnanswered, "Heading[Clans_Error]");
    if (isUnanswered) return description->LocaliseWithKey("Info[Clans_NoAnswer]");
    // The reason is localised first and then set into the sentence: eKick puts the text of
    // Info[Clans_ErrorKickPlayer] into Info[Clans_Error].
    description->LocaliseWithKey("Info[Clans_Error]", {LocalisationUtils::GetLocalisedTextFromKey(ReasonOf(error))});
}

void ClansErrorPopup::SetupTooManyMessages() {
    ShowHeading(false, "Heading[Clans_TooManyMessagesError]");
    description->LocaliseWithKey("Info[Clans_TooManyMessagesError]");
}

void ClansErrorPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("title", title).Required();
    fields("description", description).Required();
    fields("connectionErrorBadge", connectionErrorBadge).Required();
    fields("undefinedErrorBadge", undefinedErrorBadge).Required();
}

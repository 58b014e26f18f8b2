/*
 * Fills two popups with text keys, one about a ban and one about typed text that was turned down.
 * The first chooses its keys by the kind of ban and shows a timer only if the ban has an end. The
 * second can be awaited, so that its caller goes on once it is closed.
 */
#include "ModerationPopups.h"

#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/time/TimeUtils.h"

void BanInfoPopup::Open(EBanInfoType type) { CurrentScene().PopupManager->OpenInPlaceOfCurrent<BanInfoPopup>(type); }

void BanInfoPopup::Setup(EBanInfoType type) {
    // A new kind of ban needs an entry here, since at() throws without one.
    static const std::map<EBanInfoType, std::string> names = {
        {EBanInfoType::eCustomName, "Names"}, {EBanInfoType::eChat, "Chat"}, {EBanInfoType::eReport, "Reports"}};
    const BanModel* ban = FindBan(type);
    const std::optional<DateTime> end = ban ? ban->End() : std::nullopt;
    title->text = fmt::format("Heading[Ban_{}]", names.at(type));
    // A chat ban without an end gives Info[Ban_Chat_Permanent]. If no ban is found, the key stays
    // Info[Ban_Chat], and the timer is hidden as well.
    info->text = fmt::format("Info[Ban_{}{}]", names.at(type), ban && !end ? "_Permanent" : "");
    timer->SetActive(end.has_value());
    if (!end) return;
    // The lambda keeps its own copy of the end, as it is called after Setup has returned. The
    // maximum holds the time at zero once the ban is over.
    timeLeft->SetupTimer([end = *end] { return std::max<Duration>(end - TimeUtils::GetDateTimeUtcNow(), 0s); },
                         TimeFormatType::LongVariable, "Info[Clans_BanOver]");
}

void BanInfoPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("title", title).Required();
    fields("info", info).Required();
    fields("timer", timer).Required();
    fields("timeLeft", timeLeft).Required();
}

Task<> ProfanityDetectedPopup::OpenAndWait(TypedText::Kind kind, bool isEmpty) {
    auto popup = CurrentScene().PopupManager->OpenInPlaceOfCurrent<ProfanityDetectedPopup>(kind, isEmpty);
    co_await popup->WhenClosed();
}

void ProfanityDetectedPopup::Setup(TypedText::Kind kind, bool isEmpty) {
    // Emptiness is tested first, so the kind doesn't matter for an empty text.
    info->text = isEmpty                                ? "Info[Empty_Name]"
                 : kind == TypedText::Kind::Description ? "Info[Rude_Description]"
                 : kind == TypedText::Kind::Message     ? "Info[Rude_Message]"
                                                        : "Info[Rude_Name]";
}

void ProfanityDetectedPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("info", info).Required();
}

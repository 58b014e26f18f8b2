#include "ModerationPopups.h"

#include "engine/Screen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/time/TimeUtils.h"

void BanInfoPopup::Launch(EBanInfoType type) {
    auto popup = LoadScreen<BanInfoPopup>(PopupPath);
    popup->Setup(type);
    CurrentScene().PopupManager->LaunchPopup(popup, /*launchInstantly=*/true, /*replaceCurrent=*/true);
}

void BanInfoPopup::Setup(EBanInfoType type) {
    static const std::map<EBanInfoType, std::string> names = {
        {EBanInfoType::eCustomName, "Names"}, {EBanInfoType::eChat, "Chat"}, {EBanInfoType::eReport, "Reports"}};
    const BanModel* ban = FindBan(type);
    const std::optional<DateTime> end = ban ? ban->End() : std::nullopt;
    const bool isPermanent = ban && !end;
    title->text = fmt::format("Heading[Ban_{}]", names.at(type));
    info->text = fmt::format("Info[Ban_{}{}]", names.at(type), isPermanent ? "_Permanent" : "");
    timer->SetActive(end.has_value());
    if (!end) return;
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

Task<> ProfanityDetectedPopup::ShowUntilClosed(TypedText::Kind kind, bool isEmpty) {
    auto popup = LoadScreen<ProfanityDetectedPopup>(PopupPath);
    popup->Setup(kind, isEmpty);
    CurrentScene().PopupManager->LaunchPopup(popup, /*launchInstantly=*/true, /*replaceCurrent=*/true);
    co_await popup->WhenClosed();
}

void ProfanityDetectedPopup::Setup(TypedText::Kind kind, bool isEmpty) {
    info->text = isEmpty                                ? "Info[Empty_Name]"
                 : kind == TypedText::Kind::Description ? "Info[Rude_Description]"
                 : kind == TypedText::Kind::Message     ? "Info[Rude_Message]"
                                                        : "Info[Rude_Name]";
}

void ProfanityDetectedPopup::Describe(Fields& fields) {
    AbstractPopupController::Describe(fields);
    fields("info", info).Required();
}

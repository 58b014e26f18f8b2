#pragma once
#include "engine/Widgets.h"
#include "game/framework/popups/AbstractPopupController.h"
#include "packages/CustomerSupport/AbuseReports.h"

struct ChatEntry;
struct ClanDataModel;
struct ServerPlayerProfile;

// Asks before what another player has written is reported: his name, his clan's name and description, or a message in
// the chat.
class ConfirmReportPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ConfirmReportPopup";
    static void OpenForPlayer(const ServerPlayerProfile& player);
    static void OpenForClan(const ClanDataModel& clan);
    static void OpenForMessage(const ChatEntry& entry);

    struct Report {
        std::string question, name;  // the key of the question, and whose name is in it
        std::string errorText;       // when it has been reported before
        std::function<Task<ReportResult>()> send;
        std::function<void()> onSent = [] {};  // whatever the result was
    };
    void Setup(Report given);
    void InitWithSpoofData() override;
    void Describe(Fields& fields) override;

private:
    static void Open(Report report);
    void OnConfirmButtonPressed();
    static Task<> Send(Ref<ConfirmReportPopup> self, Report report);

    Report report;
    Ref<Label> description;
};

// Says that the player has reported it before.
class ReportErrorPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/ReportErrorPopup";
    void Setup(const std::string& text) { description->text = text; }
    void InitWithSpoofData() override { Setup("Info[Report_AgainMessage]"); }
    void Describe(Fields& fields) override;

private:
    Ref<Label> description;
};

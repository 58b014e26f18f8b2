/*
 * Has two views that take each other's place on one page: the list and the details of one
 * exchange. ShowList clears the rows through ClearList and adds links; a link leads to
 * ShowDetails, whose first button returns to the same part of the list. While the page is open the
 * service tells it of new items, and showsNewest decides whether the list is then built again.
 */
#include "engine/Engine.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/DebugMenuSystem/DebugTexts.h"
#include "packages/TrafficMonitor/TrafficMonitorService.h"

// Lists the game's HTTP exchanges, newest first and a screenful at a time, and shows the one that is chosen.
class RuntimeTrafficMonitorDebugPage : public DebugMenuPage {
    using Item = HttpTrafficMonitorItem;
    using Views = std::map<std::string, std::string (Item::*)() const>;
    // Also the step of Newer and Older, so that the parts of the list neither overlap nor leave a
    // gap.
    static constexpr int rowsAtOnce = 12;

    void OnPageOpened() override {
        service = ServiceManager::Get<TrafficMonitorService>();
        if (!service) return (void)AddLabel("This build records no traffic.");
        // Paired with the Remove in OnPageClosed, without which the service would go on calling a
        // closed page.
        service->OnMonitorListUpdated.Add(this, &RuntimeTrafficMonitorDebugPage::UpdateTrafficList);
        ShowList(0);
    }

    void OnPageClosed() override {
        if (service) service->OnMonitorListUpdated.Remove(this, &RuntimeTrafficMonitorDebugPage::UpdateTrafficList);
    }

    // ---- The list ----

    void UpdateTrafficList() {
        if (showsNewest) ShowList(0);
    }

    void SetMonitoring(bool isOn) {
        isOn ? service->OnStartMonitor() : service->OnStopMonitor();
        ShowList(0);
    }

    // Leaves only the controls.  The service keeps its items, so the next request or a refresh lists them again.
    void ClearList() {
        // Lets the next update fill the list again after Clear. ShowList sets its own value
        // afterwards.
        showsNewest = true;
        ClearRows();
        Ref<Label> status = AddLabel(service->IsMonitoring() ? "Active" : "Inactive");
        status->color = Color::FromText(service->IsMonitoring() ? "#1E8A2E" : "#D0202A");
        BeginRow();
        AddButton("Start", [this] { SetMonitoring(true); });
        AddButton("Stop", [this] { SetMonitoring(false); });
        AddButton("Clear", [this] { ClearList(); });
        AddButton("Refresh", [this] { ShowList(0); });
    }

    void ShowList(int skipped) {
        ClearList();
        // Must come after ClearList, which sets the flag. With 12 skipped it is false, so a new
        // request leaves the older rows in place.
        showsNewest = skipped == 0;
        if (service->RequestCount() == 0) AddLabel("No request has finished yet.");
        using namespace std::views;
        // The service lists the oldest first, hence the reverse. Of 30 items with 12 skipped, 30
        // to 19 are dropped and 18 to 7 are shown.
        for (const Item& item : service->TrafficMonitorList() | reverse | drop(skipped) | take(rowsAtOnce)) {
            auto link = AddLink(fmt::format("{}  {}  {}", item.Index(), item.RequestMethod(), item.Url()),
                                [this, item, skipped] { ShowDetails(item, skipped); });
            link->Object().GetInChildren<Label>()->size = 28;  // room for a long address
        }
        // The list starts at 0 and moves by whole steps, so this does not fall below zero.
        if (skipped > 0) AddButton("Newer", [this, skipped] { ShowList(skipped - rowsAtOnce); });
        // Strictly less, so that no empty part is offered: with 24 items and 12 skipped there is
        // no Older.
        if (skipped + rowsAtOnce < service->RequestCount())
            AddButton("Older", [this, skipped] { ShowList(skipped + rowsAtOnce); });
    }

    // ---- One exchange ----

    void ShowDetails(const Item& item, int skipped) {
        // Keeps UpdateTrafficList from putting the list in place of the details.
        showsNewest = false;
        ClearRows();
        // The list may have been scrolled down; the details start at the top.
        Object().GetInParents<ScrollView>()->SetOffset({});
        AddButton("Back to the list", [this, skipped] { ShowList(skipped); });
        AddLabel(fmt::format("Status {} after {} ms; {} bytes sent, {} received", item.ResponseCode(),
                             item.ElapsedTime(), item.RequestBytes(), item.ResponseBytes()));
        AddSide("Request", item,
                {{"Raw", &Item::GetFormattedRawRequestData},
                 {"Headers", &Item::GetRequestHeadersAsString},
                 {"JSON", &Item::GetJsonRequestBody}});
        AddSide("Response", item,
                {{"Raw", &Item::GetFormattedRawResponseData},
                 {"Headers", &Item::GetResponseHeadersAsString},
                 {"JSON", &Item::GetJsonResponseBody}});
    }

    // The keys of views must be those of the choice below, as at() throws for any other.
    void AddSide(const std::string& side, const Item& item, const Views& views) {
        AddHeading(side);
        auto choice = AddChoice(side + " view", {"Raw", "Headers", "JSON"});
        // Holds copies of the item and the views, but reads the choice when it is called, so the
        // button and the label both follow the present selection.
        auto wholeText = [=] { return (item.*views.at(choice->GetSelectedValue()))(); };
        // Copies the whole text, while the label shows a shortened one.
        AddButton("Copy " + ToLower(side), [=] { Engine::Current().device.SetClipboard(wholeText()); });
        Ref<Label> label = AddLabel(DebugTexts::Shortened(wholeText()));
        choice->onChanged = [=](std::string) { label->text = DebugTexts::Shortened(wholeText()); };
    }

    Ref<ITrafficMonitorService> service;
    bool showsNewest = false;  // otherwise a new request must not move what the tester is reading
};
DEBUG_PAGE(RuntimeTrafficMonitorDebugPage);

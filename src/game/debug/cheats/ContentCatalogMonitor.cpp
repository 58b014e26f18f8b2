/*
 * Builds a page on the content catalogue, showing either one entry as JSON or the status, the
 * controls and lists of all entries. RefreshContent clears the rows and draws one of these views,
 * and links and buttons call it again to move between them. The callbacks hold copies of the
 * monitor, which share the same rows and service. The rows are held by reference, so the one
 * callback that waits for the server tests a label before it draws again.
 */
#include "ContentCatalogMonitor.h"

#include "engine/Engine.h"
#include "packages/ContentEngineService/ContentEngineService.h"
#include "packages/DebugMenuSystem/DebugRows.h"
#include "packages/DebugMenuSystem/DebugTexts.h"
#include "packages/RemoteSettingsService/RemoteSettingsService.h"

namespace {
// The catalogue's entries, or the one that was chosen from them, and what drives the service.
class ContentEngineServiceMonitor {
public:
    explicit ContentEngineServiceMonitor(DebugRows& rows) : rows(rows) {}

    void RefreshContent(const std::string& chosenId = "") {
        rows.ClearRows();
        if (!service) return void(rows.AddLabel("There is no content engine."));
        const ContentCatalogModel& catalog = service->ContentData();
        // Events are searched before OTAs. An id found in neither leads to the whole page, which
        // also covers an entry that has vanished since its link was drawn.
        if (ShowEntry(catalog.EventCatalog, chosenId) || ShowEntry(catalog.OtaCatalog, chosenId)) return;
        AddControls();
        AddEntries("Events", catalog.EventCatalog);
        AddEntries("OTAs", catalog.OtaCatalog);
        const std::vector<std::string> labels = catalog.GetExperimentLabels();
        rows.AddLabel(fmt::format("Experiments: ({}) {}", labels.size(), fmt::join(labels, ", ")));
    }

private:
    std::string Status() const {
        // The status speaks of two catalogues: the published one that the game uses and the one
        // still waiting.
        const ContentCatalogModel& waiting = service->WaitingData();
        const std::string published = !service->IsRemote() ? "No catalogue has come from the server."
                                      : service->ContentData().IsFetchedInThisRun ? "Fetched in this run"
                                                                                  : "Stored in an earlier run";
        return fmt::format("{}\nActive Requests: {}\n{}", published, service->ActiveRequestsCount(),
                           waiting.IsRemote()
                               ? fmt::format("{} events and {} OTAs wait to be published",
                                             waiting.EventCatalog.Catalog.size(), waiting.OtaCatalog.Catalog.size())
                               : "Nothing waits to be published");
    }

    void AddControls() {
        // The monitor is copied because the one made in AddContentCatalogMonitor is a temporary
        // that is gone as soon as the page is built.
        Ref<Label> status = rows.AddLiveLabel([*this] { return Status(); });
        rows.AddButton("Fetch", [service = service] { service->RequestRemoteContentData(); });
        // Publishing comes first, so the page drawn next shows the new catalogue. The lambda is
        // mutable because RefreshContent is not const.
        rows.AddButton("Publish", [*this]() mutable { Publish(), RefreshContent(); });
        rows.AddButton("Fetch now and publish", [*this, status] { (void)FetchAndPublish(*this, status); });
        rows.AddButton("Switch user", [service = service] { (void)service->SwitchUser(); });
        rows.AddButton("Automatic refresh on", [service = service] { service->EnableAutomaticRefresh(); });
        rows.AddButton("Automatic refresh off", [service = service] { service->DisableAutomaticRefresh(); });
        AddCopyButton("Copy catalogue", [service = service] { return ToJson(service->ContentData()); });
        AddCopyButton("Copy waiting catalogue", [service = service] { return ToJson(service->WaitingData()); });
        AddCopyButton("Copy experiment labels",
                      [service = service] { return Json(service->ContentData().GetExperimentLabels()); });
        AddCopyButton("Copy experiment ids",
                      [service = service] { return Json(service->ContentData().GetAnalyticsIds()); });
        rows.AddButton("Delete stored catalogue", [service = service] { service->DeleteStoredData(); });
        // The value is clamped before the cast, as -1 would otherwise turn into 4294967295
        // seconds.
        rows.AddIntValueEditor(
            "Refresh cooldown in seconds", int(service->RefreshCooldownSeconds), 0, 3600,
            [service = service](int seconds) { service->RefreshCooldownSeconds = unsigned(std::max(seconds, 0)); });
    }

    // The running game takes over what has come.
    static void Publish() { ServiceManager::Get<RemoteSettingsService>()->RefreshSettingsFromContentEngine(); }

    // Whatever the cooldown.  The page may have been closed meanwhile.
    static Task<> FetchAndPublish(ContentEngineServiceMonitor monitor, Ref<Label> shown) {
        co_await monitor.service->FetchNow();
        // Publishes even if the page has gone; only the redraw depends on it.
        Publish();
        // The label also goes when the page is cleared for a single entry, so a late fetch does
        // not pull the tester away from what he is reading.
        if (shown) monitor.RefreshContent();
    }

    // `read` runs at each press, so the clipboard gets the state of that moment and not that of
    // the time the page was built.
    void AddCopyButton(const char* caption, std::function<Json()> read) {
        rows.AddButton(caption, [read] { Engine::Current().device.SetClipboard(PrintJson(read())); });
    }

    template<class Model> void AddEntries(const char* heading, const CatalogModel<Model>& catalog) {
        rows.AddHeading(fmt::format("{}: ({})", heading, catalog.Catalog.size()));
        // Only the caption is cut to what follows the last "/contentengine/"; the link keeps the
        // whole id, since ShowEntry looks it up by that key.
        for (const auto& [id, model] : catalog.Catalog)
            rows.AddLink(Split(id, "/contentengine/").back(), [*this, id = id]() mutable { RefreshContent(id); });
    }

    // Adds no rows when the id is unknown, so the caller can try the next catalogue or draw the
    // whole page.
    template<class Model> bool ShowEntry(const CatalogModel<Model>& catalog, const std::string& id) {
        auto entry = catalog.Catalog.find(id);
        if (entry == catalog.Catalog.end()) return false;
        // Made once as a text of its own, so the button copies just what the label shows even if
        // the catalogue is replaced meanwhile.
        const std::string text = DebugTexts::Shown(ToJson(entry->second));
        rows.AddButton("Copy to clipboard", [=] { Engine::Current().device.SetClipboard(text); });
        rows.AddLink("Whole catalogue", [*this]() mutable { RefreshContent(); });
        rows.AddLabel(text);
        return true;
    }

    DebugRows& rows;
    // May be null. Only RefreshContent tests it, so the other methods must be reached through the
    // rows that it draws.
    Ref<ContentEngineService> service = ServiceManager::Get<ContentEngineService>();
};
}

void AddContentCatalogMonitor(DebugRows& rows) { ContentEngineServiceMonitor(rows).RefreshContent(); }

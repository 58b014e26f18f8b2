/*
 * Lists the trackers of the memory service, each with a graph, a button to fold it and one to mail
 * its logs. Two buttons at the top work on the service as a whole.
 */
#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/MemoryGrapher/GraphUI.h"

// A graph for each figure of the game's memory.
class MemoryGrapherDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        auto service = ServiceManager::Get<MemoryGraphingService>();
        if (!service) return void(AddLabel("Nobody follows the memory."));
        AddButton("Capture a test event", [service] { service->CaptureEvent("Test"); });
        AddButton("Mail all", [service] { service->SendMemoryReport(); });
        for (const Tracker& tracker : service->Trackers()) {
            AddHeading(tracker.description);
            auto graph = AddScreen<GraphUI>(GraphUI::path);
            // The graph gets its tracker before the button below can fold it.
            graph->Init(tracker);
            AddButton("Fold " + tracker.description, [graph] { graph->ToggleOpenState(); });
            AddButton("Mail " + tracker.description,
                      [&tracker] { MemoryGraphingService::SendTrackerLogsAsJson(tracker); });
        }
    }
};
DEBUG_PAGE(MemoryGrapherDebugPage);

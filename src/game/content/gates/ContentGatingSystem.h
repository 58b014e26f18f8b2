#pragma once
#include "QJContentGateUI.h"

class ContentAvailabilityManager;
class QJContentPriorityProcessor;
class UpdateController;

// What somebody waits for.
struct ContentGate {
    std::string Name;
    std::variant<VirtualContentDependency, ContentDependency> Needs;
    std::function<void()> OnPassed;
    std::function<void()> OnCancelled = nullptr;       // without it the player can't cancel
    std::string UIParameters = "BlockingInformation";  // how it shows: see the table in the source
};

// Holds the player until the content that a feature needs is on this device.  One gate at a time.
class ContentGatingSystem : public Tracked {
public:
    ContentGatingSystem(const ContentCatalogManager& catalog, const ContentAvailabilityManager& availability,
                        QJContentPriorityProcessor& priorities, UpdateController& updateController)
        : catalog(catalog),
          availability(availability),
          priorities(priorities),
          updateController(updateController) {}

    // False, and no callback, while another gate is active: also within a callback.  Where all is there already, the
    // gate has passed when this returns, and no screen was shown.
    bool TryOpenGate(ContentGate gate);
    bool GateIsActive() const { return gate.has_value(); }
    bool IsGateShown() const { return screen && screen->IsPresented(); }

private:
    void UpdateActiveGate();
    bool HasWhatItNeeds(const AggregateAvailabilityStatus& status) const;
    void UpdateUI(const AggregateAvailabilityStatus& status);
    void CancelGate();
    void RetryGate();
    void Close(const std::function<void()>& callback);

    const ContentCatalogManager& catalog;
    const ContentAvailabilityManager& availability;
    QJContentPriorityProcessor& priorities;
    UpdateController& updateController;

    std::optional<ContentGate> gate;
    std::optional<ContentDependency> dependency;  // its packs, once the catalogue knows them
    Ref<QJContentGateUI> screen;
    float time = 0, errorTime = 0;  // seconds since it was opened, and for which it has failed
};

/*
 * Takes one gate at a time from opening to closing. Opening registers an update callback and runs
 * the first check at once. Each update resolves the needs if that is still to do, closes the gate
 * when they are met, and otherwise raises the priority of the packs and refreshes the screen.
 * Passing and cancelling both end in Close, which clears the gate, its dependency and the screen
 * together.
 */
#include "ContentGatingSystem.h"

#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/content/needs/QJContentPriorityProcessor.h"
#include "game/framework/application/UpdateController.h"

using enum ContentGateUIPresentationState;

// ---- How a gate shows ----

struct ContentGateUIParameters {
    const char* screen;
    ContentGateUIPresentationState presentation;  // in the background it shows only once it has failed for a while
};

static const ContentGateUIParameters& GetParameters(const std::string& key) {
    static constexpr auto standard = "Prefabs/UI/Gating/ContentGateUICanvas";
    static const std::map<std::string, ContentGateUIParameters> parameters = {
        {"BlockingInformation", {standard, Presented}},
        {"BlockingBackground", {standard, BlockInputOnly}},
        {"NonBlockingBackground", {standard, NotPresented}},
        {"Launcher", {"Prefabs/UI/Gating/LauncherContentGateUICanvas", Presented}},
        {"KitchenCustomizationOption", {"Prefabs/UI/Gating/KitchenCustomizationContentGateUICanvas", Presented}},
        {"BlockingRecipes", {"Prefabs/UI/Gating/RecipesContentGateUICanvas", Presented}},
    };
    // An unknown key shows the gate like "BlockingInformation" instead of failing, so that row
    // must stay in the table.
    auto found = parameters.find(key);
    return found == parameters.end() ? parameters.at("BlockingInformation") : found->second;
}

// ---- Its way ----

bool ContentGatingSystem::TryOpenGate(ContentGate newGate) {
    if (gate) {
        Log(LogLevel::Error,
            fmt::format("Can't set {} as active gate while gate {} is still active", newGate.Name, gate->Name));
        return false;
    }
    gate.emplace(std::move(newGate));
    time = errorTime = 0;
    updateController.RegisterCallback(this, &ContentGatingSystem::UpdateActiveGate);
    // This check comes before the screen is loaded: if everything is there, it closes the gate,
    // and the empty gate below ends the opening without a screen.
    UpdateActiveGate();
    if (!gate) return true;

    screen = LoadScreen<QJContentGateUI>(GetParameters(gate->UIParameters).screen);
    screen->OnUserRequestedCancel.Add(this, &ContentGatingSystem::CancelGate);
    screen->OnRequestedRetry.Add(this, &ContentGatingSystem::RetryGate);
    screen->SetCanCancel(gate->OnCancelled != nullptr);
    return true;
}

void ContentGatingSystem::UpdateActiveGate() {
    if (!gate) return;
    // A virtual dependency that can't be resolved yet leaves this empty, and the next update tries
    // again. Once it is set, the list of packs stays fixed until the gate closes.
    if (!dependency) {
        auto* unresolved = std::get_if<VirtualContentDependency>(&gate->Needs);
        dependency = unresolved ? unresolved->TryResolve(catalog) : std::get<ContentDependency>(gate->Needs);
        auto isThere = [&](auto& need) {
            return availability.GetPackAvailability(need.Name).State == AvailabilityState::Available;
        };
        if (dependency) std::erase_if(dependency->Packs, isThere);  // the amount is that of what is to come
    }
    auto status =
        availability.CreateAggregateAvailabilityStatus(dependency ? dependency->Packs : std::vector<PackDependency>());
    // The dependency is tested first: while it is unresolved, the status has no packs, which must
    // not be taken for having all of them. Close destroys the gate, so nothing after it may use
    // it.
    if (dependency && HasWhatItNeeds(status)) return Close(gate->OnPassed);
    if (dependency) priorities.SetPriorityToImmediateForDependency(*dependency);
    if (screen) UpdateUI(status);
}

// For what may come later it waits while that is unpacked, but not for a long download.
bool ContentGatingSystem::HasWhatItNeeds(const AggregateAvailabilityStatus& status) const {
    static constexpr float longestDownload = 3;
    return std::ranges::all_of(dependency->Packs, [&](const PackDependency& need) {
        // The status has to be made from this same list of packs, since at throws for a name that
        // it lacks.
        const AvailabilityStatus& pack = status.Packs.at(need.Name);
        if (pack.State == AvailabilityState::Available) return true;
        // A total of 0 says nothing about the download, so it does not count as complete.
        const bool isDownloaded = pack.TotalBytes > 0 && pack.ProgressBytes >= pack.TotalBytes;
        const bool hasFailed = pack.State == AvailabilityState::NotProgressing;
        // A pack that may come later stops holding the gate when it fails, or after 3 seconds. At
        // 40 of 100 bytes the gate then passes; at 100 of 100 it goes on waiting until the pack is
        // available. Other packs hold it until they are available.
        return need.MayComeLater && !isDownloaded && (hasFailed || time >= longestDownload);
    });
}

void ContentGatingSystem::UpdateUI(const AggregateAvailabilityStatus& status) {
    static constexpr float backgroundErrorLatency = 10, longestUnpacking = 1;
    // Time advances only here, so it starts once the screen has been loaded, and the limit for
    // downloads counts from there as well.
    time += Engine::Current().delta;
    // One update without failure sets this back to 0, so only 10 unbroken seconds of failing bring
    // up a gate that is in the background.
    errorTime = status.IsFailing() ? errorTime + Engine::Current().delta : 0;

    auto presentation = GetParameters(gate->UIParameters).presentation;
    if (errorTime >= backgroundErrorLatency) presentation = Presented;
    // At the first start, the packs that ship are only unpacked: a gate would flash.
    bool isUnpacking = status.Progress() >= 1 && time < longestUnpacking;
    // With progress at 1 after 0.5 seconds, input is blocked but the screen isn't presented; from
    // 1 second on it is. Gates in the background keep their own state.
    if (isUnpacking && presentation == Presented) presentation = BlockInputOnly;
    screen->SetPresentationState(presentation);
    screen->SetStatus(status);
}

void ContentGatingSystem::CancelGate() { Close(gate->OnCancelled); }

void ContentGatingSystem::RetryGate() {
    // Before the dependency is resolved, there are no packs whose errors could be cleared.
    if (dependency) priorities.ClearErrorsOnContentDependency(*dependency);
}

// The callback comes first: a gate that it opens is refused.
void ContentGatingSystem::Close(const std::function<void()>& callback) {
    // The callback is a member of the gate, passed by reference, so the gate must not be reset
    // until the call is over.
    Guard(gate->Name.c_str(), callback);
    if (screen) screen->End();
    screen = nullptr;
    gate.reset();
    dependency.reset();
    updateController.RemoveCallback(this, &ContentGatingSystem::UpdateActiveGate);
}

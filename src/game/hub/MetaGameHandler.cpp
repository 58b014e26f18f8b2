/*
 * Spreads one call over many features by casting each to the interface concerned and skipping
 * those that lack it. Route does so for level results and Collect for the icons of the popups;
 * both take the method to call as a member pointer, so the order and the guarding are written
 * once. GuardCallOf wraps the single calls, whereas InitFeatures and PostInit let errors through.
 * Questions meant for one feature go to the first that has the interface, with a neutral answer
 * when there is none.
 */
#include "MetaGameHandler.h"

#include <cxxabi.h>

// Calls it, and logs under its class's name what it throws.
template<class T> static void GuardCallOf(const Ref<T>& target, auto call) {
    // A cast to an interface that the feature lacks gives an empty Ref, so callers pass the result
    // on unchecked.
    if (!target) return;
    const char* mangled = typeid(T).name();
    try {
        T& object = *target;
        // On a polymorphic object typeid gives the actual class, so the log names the feature and
        // not the interface. Until this line has run, the interface's name stands in.
        mangled = typeid(object).name();
        call(object);
    } catch (...) {
        // The demangler allocates with malloc, hence free as the deleter. It returns null when it
        // fails, and then the raw name is logged.
        std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(mangled, nullptr, nullptr, nullptr), std::free);
        LogError(std::current_exception(), name ? name.get() : mangled);
    }
}

// Only a feature that is also an event controller can rest; all others count as running.
static bool IsResting(const Ref<IMetaGameFeature>& feature) {
    auto controller = feature.As<IEventController>();
    return controller && !controller->IsActive();
}

Task<> MetaGameHandler::InitFeatures() {
    // Loops over a copy, because the list may grow while an Init is suspended, which would
    // invalidate the iterators. A feature added meanwhile is not initialised by this loop.
    for (Ref<IMetaGameFeature> feature : std::vector(features)) co_await feature->Init();
}

void MetaGameHandler::PostInit() {
    for (const auto& feature : features) feature->PostInit();
}

void MetaGameHandler::Reset() {
    for (const auto& feature : features)
        GuardCallOf(feature.As<IEventController>(), [](IEventController& controller) { controller.Reset(); });
}

std::vector<Ref<IMultiplierEvent>> MetaGameHandler::GetAllActiveMultiplierEvents() const {
    return events ? events->GetAllActiveMultiplierEvents() : std::vector<Ref<IMultiplierEvent>>();
}

// ---- A level's result ----

void MetaGameHandler::Route(LevelResult result, GameProgressionMode mode) {
    for (const auto& feature : features)
        GuardCallOf(feature.As<ILevelResultListener>(), [&](ILevelResultListener& listener) {
            // Asked inside the guarded call, so an IsActive that throws is logged too and does not
            // stop the features behind it.
            if (!IsResting(feature)) (listener.*result)(mode);
        });
    // Two guards: the outer one catches a failure to list the events, the inner one keeps a
    // failing event from stopping the next.
    GuardCallOf(events, [&](IHubEvents& all) {
        for (const auto& event : all.ActiveEvents())
            GuardCallOf(event, [&](ILevelResultListener& listener) { (listener.*result)(mode); });
    });
}

void MetaGameHandler::LevelEntered(GameProgressionMode mode) {
    // Routed first, so the listeners to OnLevelEntered find the features already up to date.
    Route(&ILevelResultListener::LevelEntered, mode);
    OnLevelEntered.RaiseGuarded("a listener to entered levels", mode);
}

void MetaGameHandler::LevelWon(GameProgressionMode mode) {
    Route(&ILevelResultListener::LevelWon, mode);
    OnLevelWon.RaiseGuarded("a listener to won levels", mode);
}

void MetaGameHandler::StarsWon(GameProgressionMode mode) { Route(&ILevelResultListener::StarsWon, mode); }

void MetaGameHandler::LevelLost(GameProgressionMode mode) { Route(&ILevelResultListener::LevelLost, mode); }

// The caller names no mode, so the current one is looked up.
void MetaGameHandler::LevelCutShort() { Route(&ILevelResultListener::LevelCutShort, CurrentProgression()); }

void MetaGameHandler::AddToLevelReport(LevelReport& report) const {
    for (const auto& feature : features)
        GuardCallOf(feature.As<ILevelResultListener>(), [&](const ILevelResultListener& listener) {
            if (!IsResting(feature)) listener.AddToLevelReport(report);
        });
    // Asked after the features, which matters because the first value for a name stays: if a
    // feature reports 20 and an event then 5 under the same name, 20 is kept.
    GuardCallOf(events, [&](const IHubEvents& all) { all.AddToLevelReport(report); });
}

// ---- What is at stake ----

bool MetaGameHandler::HasItemsToLose() const {
    bool hasItems = false;
    for (const auto& feature : features)
        GuardCallOf(feature.As<IWinLoseItemsProvider>(), [&](const IWinLoseItemsProvider& provider) {
            // Once something is found, the remaining providers are no longer asked. One that
            // throws counts as having nothing to lose.
            hasItems = hasItems || (!IsResting(feature) && provider.HasItemsToLose());
        });
    GuardCallOf(events, [&](const IHubEvents& all) { hasItems = hasItems || all.HasCollectablesToLose(); });
    return hasItems;
}

void MetaGameHandler::Collect(ItemQuery query, WinLoseItems& items, const AcceptedIcons& accepted) const {
    for (const auto& feature : features)
        GuardCallOf(feature.As<IWinLoseItemsProvider>(),
                    [&](const IWinLoseItemsProvider& provider) { (provider.*query)(items, accepted); });
    GuardCallOf(events, [&](const IHubEvents& all) { all.GetPotentialEventCollectables(items, accepted); });
}

WinLoseItems MetaGameHandler::GetItemsToLose(const AcceptedIcons& accepted) {
    // Takes the debug items out of the member, so they lead this list and are gone from the next.
    WinLoseItems items = std::exchange(debugItemsToLose, {});
    Collect(&IWinLoseItemsProvider::GetItemsToLose, items, accepted);
    return items;
}

WinLoseItems MetaGameHandler::GetItemsToWin(const AcceptedIcons& accepted) {
    // Dropped on a win, so that they do not turn up at a later loss.
    debugItemsToLose.clear();
    WinLoseItems items;
    Collect(&IWinLoseItemsProvider::GetItemsToWin, items, accepted);
    return items;
}

// ---- Single features ----

GameProgressionMode MetaGameHandler::CurrentProgression() const {
    auto provider = TryGetFeature<IGameModeProvider>();
    return provider ? provider->CurrentProgression() : GameProgressionMode::Standard;
}

int MetaGameHandler::WinStreakLevel() const {
    auto provider = TryGetFeature<IWinStreakProvider>();
    return provider ? provider->WinStreakLevel() : 0;
}

std::map<std::string, int> MetaGameHandler::WinStreakBoosts() const {
    std::map<std::string, int> boosts;
    if (auto provider = TryGetFeature<IWinStreakProvider>()) provider->PopulateLevelBoostList(boosts);
    return boosts;
}

void MetaGameHandler::ShowRewardMultiplierTag(SceneObject& place, LevelSelectionUI difficulty) const {
    if (auto provider = TryGetFeature<IRewardMultiplierTagProvider>())
        provider->ShowRewardMultiplierTag(place, difficulty);
}

/*
 * Runs the start function of each installed plugin of a category, in list order, and records its
 * outcome and duration in the plugin itself. A plugin gets one attempt: a repeated call, even
 * after a failure, only logs a warning.
 */
#include "PluginManager.h"

static void Start(PluginDefinition& plugin) {
    if (plugin.Status != PluginStatus::WaitingForInitialization)
        return Log(
            LogLevel::Warn,
            fmt::format("[PluginManager] Trying to initialise the plugin '{}' which is already in the state '{}'",
                        plugin.Name, plugin.Status));
    // Set before the call, so that a nested start of the same plugin is refused.
    plugin.Status = PluginStatus::Initializing;
    try {
        auto start = std::chrono::steady_clock::now();
        plugin.Initialise();
        // Whole milliseconds, rounded down: 1.9 ms counts as 1.
        plugin.InitializationTimeMs = (std::chrono::steady_clock::now() - start) / 1ms;
        plugin.Status = PluginStatus::Initialized;
    } catch (const std::exception& error) {
        plugin.Status = PluginStatus::FailedToInitialize;
        Log(LogLevel::Warn, fmt::format("[PluginManager] Failed to initialize plugin: {} because of exception '{}'",
                                        plugin.Name, error.what()));
    }
}

void PluginManager::Initialise(PluginCategory category) {
    for (PluginDefinition& plugin : installed)
        if (plugin.Category == category) Start(plugin);
}

#pragma once
#include "base/Base.h"

ENUM(PluginCategory, Social, Ads, IAP, Debug, Analytics, Other);
ENUM(PluginStatus, WaitingForInitialization, Initializing, FailedToInitialize, Initialized);

// The library of an outside service.
struct PluginDefinition {
    std::string Name;
    PluginCategory Category = PluginCategory::Other;
    std::string Version = {};
    std::function<void()> Initialise = [] {};

    PluginStatus Status = PluginStatus::WaitingForInitialization;
    std::int64_t InitializationTimeMs = 0;
    std::string ToText() const { return fmt::format("Plugin {}.{} v.{}", Category, Name, Version); }
};

// Starts the libraries of outside services, category by category.  One that fails costs only itself.
class PluginManager : public Tracked {
public:
    explicit PluginManager(std::vector<PluginDefinition> installed) : installed(std::move(installed)) {}
    void Initialise(PluginCategory category);
    const std::vector<PluginDefinition>& Installed() const { return installed; }

private:
    std::vector<PluginDefinition> installed;
};

#pragma once
#include "game/content/QJBuildInfoProvider.h"
#include "game/content/names/QJClientQualityResolver.h"

class DLCService;
class GlobalRemoteSettingsProvider;

// Tells the download service what this build and this device are.
namespace QJDLCServiceInitializer {
void ApplySettings(DLCService& files, const GlobalRemoteSettingsProvider& settings, QJBuildInfoProvider& buildInfo,
                   ContentQuality quality);

// The build's own, unless the server's settings may name another: "amazon@google@apple".
std::string GetGameContentManifestVersion(const std::optional<QJPostBuildInfo>& build, const std::string& served);
}

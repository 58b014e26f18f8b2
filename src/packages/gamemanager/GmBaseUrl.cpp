#include "GmBaseUrl.h"

#include "engine/Engine.h"
#include "packages/BuildManager/Settings.h"

const std::string& GmServerGroupSettings::MapBaseDomain(GameManagerEnvironment environment) const {
    switch (environment) {
    case GameManagerEnvironment::Development: return developmentDomain;
    case GameManagerEnvironment::Staging: return stagingDomain;
    case GameManagerEnvironment::Production:
        return GmServerGroup == ::GmServerGroup::Vantrel ? productionDomain : productionDomainOfWuzo;
    default: return integrationDomain;
    }
}

std::string GmBaseUrl::Domain() {
    auto settings =
        ReadSettings<GmServerGroupSettings>(Engine::Current().resources, GmServerGroupSettings::settingsFilePath);
    return settings.MapBaseDomain(Build::Data().GMEnvironment);
}

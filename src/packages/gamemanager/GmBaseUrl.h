#pragma once
#include "packages/BuildManager/Build.h"

ENUM(GmServerGroup, Vantrel, Wuzo);

// Where the game servers live.  A build talks to one of them; all its hosts lie below that domain.
struct GmServerGroupSettings {
    static constexpr auto settingsFilePath = "VantrelPlugins/GmServerGroupConfig";
    ::GmServerGroup GmServerGroup = ::GmServerGroup::Vantrel;
    std::string developmentDomain, integrationDomain, stagingDomain;
    std::string productionDomain, productionDomainOfWuzo;

    void Describe(Fields& fields) {
        fields("gmServerGroup", GmServerGroup);
        fields("developmentDomain", developmentDomain);
        fields("integrationDomain", integrationDomain);
        fields("stagingDomain", stagingDomain);
        fields("productionDomain", productionDomain);
        fields("productionDomainOfWuzo", productionDomainOfWuzo);
    }
    const std::string& MapBaseDomain(GameManagerEnvironment environment) const;
};

class GmBaseUrl {
public:
    static std::string Domain();  // for this build
};

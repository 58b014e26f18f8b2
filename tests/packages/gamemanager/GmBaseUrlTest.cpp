/*
 * Checks that the settings shipped with the data give each server environment a base domain of its
 * own.
 */
#include "packages/gamemanager/GmBaseUrl.h"

#include "engine/Resources.h"
#include "packages/BuildManager/Settings.h"

#include <gtest/gtest.h>

TEST(GmBaseUrl, FollowsTheBuild) {
    auto settings = ReadSettings<GmServerGroupSettings>(Resources("data"), GmServerGroupSettings::settingsFilePath);
    using enum GameManagerEnvironment;
    // Equal domains fall together in a set, so four environments and Wuzo's production must leave
    // exactly five, none of them empty.
    std::set<std::string> domains;
    for (auto environment : {Development, Integration, Staging, Production})
        domains.insert(settings.MapBaseDomain(environment));
    EXPECT_EQ(settings.MapBaseDomain(Disabled), settings.MapBaseDomain(Integration));
    settings.GmServerGroup = GmServerGroup::Wuzo;
    domains.insert(settings.MapBaseDomain(Production));
    EXPECT_EQ(domains.size(), 5u);
    EXPECT_FALSE(domains.contains(""));
}

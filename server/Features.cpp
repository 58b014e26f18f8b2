/*
 * Gathers the server's features into one list of pointers to constants that are defined elsewhere.
 * A new feature takes one line here, and its place decides which of two overlapping routes
 * answers.
 */
#include "ServerFeature.h"

// The extern declaration stands inside a function but names a global object. A const object is
// local to its file by default, so its definition has to be extern too, or linking fails.
#define FEATURE(name)                                                                                                  \
    extern const ServerFeature name;                                                                                   \
    features.push_back(&name)

// Tables and samples are made in this order, and the first route that matches answers.
ServerFeatures AllServerFeatures() {
    ServerFeatures features;
    FEATURE(playersFeature);
    FEATURE(devicesFeature);
    FEATURE(socialLinksFeature);
    FEATURE(timeFeature);
    FEATURE(remoteConfigFeature);
    FEATURE(exchangeRatesFeature);
    FEATURE(playerStatesFeature);
    FEATURE(profilesFeature);
    FEATURE(clansFeature);
    FEATURE(leaderboardsFeature);
    FEATURE(clanLeaderboardsFeature);
    FEATURE(leaguesFeature);
    FEATURE(giveawaysFeature);
    FEATURE(neighboursFeature);
    FEATURE(clanNeighboursFeature);
    FEATURE(clanChatFeature);
    FEATURE(clanGiftsFeature);
    FEATURE(clanNeighboursTalkFeature);
    FEATURE(inventoryFeature);
    FEATURE(promoCodesFeature);
    FEATURE(consentsFeature);
    FEATURE(moderationFeature);
    FEATURE(pagesFeature);
    FEATURE(downloadsFeature);
    FEATURE(contentEngineFeature);
    FEATURE(timedEventsFeature);
    FEATURE(gameContentFeature);
    FEATURE(remoteCommandsFeature);
    FEATURE(testerFeature);
    return features;
}

#undef FEATURE

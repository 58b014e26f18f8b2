/*
 * Builds the JSON bodies that log in with a social account or link one, both from a single table
 * that holds, for each network, its name at the server, the member that carries the token and
 * whether the player's id goes along.
 */
#include "SocialModels.h"

namespace {
struct NetworkForm {
    const char* name;
    const char* tokenMember;
    bool loginHasId, linkHasId;
};
}

static const NetworkForm& FormOf(SocialNetwork network) {
    static const std::map<SocialNetwork, NetworkForm> forms = {
        {SocialNetwork::Facebook, {"facebook", "authToken", true, true}},
        {SocialNetwork::AppleID, {"apple", "authToken", false, true}},
        {SocialNetwork::FacebookLimited, {"facebook-limited", "jwtToken", true, true}},
        {SocialNetwork::PlayGames, {"google", "authCode", false, false}},
        {SocialNetwork::Xrb, {"xrb", "jwtToken", false, false}},
    };
    // at throws std::out_of_range for a network without a row, so a new enumerator needs one in
    // the table before it can be used here.
    return forms.at(network);
}

std::string SocialNetworkToString(SocialNetwork network) { return FormOf(network).name; }

Json SocialLoginModel(const SocialLoginGame& game, const SocialAuth& auth, SocialNetwork network) {
    const NetworkForm& form = FormOf(network);
    Json body = {{"gameCode", game.gameCode},
                 {"version", game.version},
                 {"platform", game.platform},
                 {"socialPlatform", form.name},
                 {form.tokenMember, auth.Token}};
    if (form.loginHasId) body["userId"] = auth.Id;
    return body;
}

Json SocialLinkModel(const SocialAuth& auth, SocialNetwork network) {
    const NetworkForm& form = FormOf(network);
    // userId is null for PlayGames and Xrb here, whereas the login body leaves the member out.
    Json body = {{"userId", form.linkHasId ? Json(auth.Id) : Json()}, {form.tokenMember, auth.Token}};
    if (network == SocialNetwork::PlayGames) body["socialPlatform"] = form.name;
    return body;
}

#pragma once
#include "base/Base.h"

struct AccountSettings {
    std::string tosUri;          // the terms and the privacy policy, for a player whom the server does not know yet
    std::string socialPageLink;  // the game's page in a social network
    std::string tokenVector;     // shared with the server that reads our tokens

    void Describe(Fields& fields) {
        fields("tosUri", tosUri);
        fields("socialPageLink", socialPageLink);
        fields("tokenVector", tokenVector).Secret();
    }
};

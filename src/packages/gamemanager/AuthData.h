#pragma once
#include "packages/Datastores/DataStoreManager.h"

// Who the player is, and what renews the session at the next start.
struct AuthData : DataStoreBase {
    static constexpr auto fullName = "Vantrel.GameManager.PersistentData.AuthData";
    std::string PlayerID, PlayerUrl;
    std::string SessionID, SessionSecret;
    std::string DeviceID, DeviceSecret;  // given at the first login, for all players on this device
    bool FacebookLinked = false, FacebookLimitedLinked = false, AppleLinked = false;
    bool PlayGamesLinked = false, XrbAuthLinked = false;

    void Describe(Fields& fields) override {
        fields("PlayerID", PlayerID).NullWhenEmpty();
        fields("PlayerUrl", PlayerUrl).NullWhenEmpty();
        fields("SessionID", SessionID).NullWhenEmpty();
        fields("SessionSecret", SessionSecret).NullWhenEmpty().Secret();
        fields("DeviceID", DeviceID).NullWhenEmpty();
        fields("DeviceSecret", DeviceSecret).NullWhenEmpty().Secret();
        fields("FacebookLinked", FacebookLinked);
        fields("FacebookLimitedLinked", FacebookLimitedLinked);
        fields("AppleLinked", AppleLinked);
        fields("PlayGamesLinked", PlayGamesLinked);
        fields("XrbAuthLinked", XrbAuthLinked);
    }
};

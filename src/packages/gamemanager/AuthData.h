#pragma once
#include "packages/Datastores/DataStoreManager.h"

// Who the player is, and what renews the session at the next start.
struct PlayerLogin {
    std::string PlayerID, PlayerUrl;
    std::string SessionID, SessionSecret;
    std::string DeviceID, DeviceSecret;  // with which a first login finds the player again
    bool FacebookLinked = false, FacebookLimitedLinked = false, AppleLinked = false;
    bool PlayGamesLinked = false, XrbAuthLinked = false;

    void Describe(Fields& fields) {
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

struct AuthData : DataStoreBase, PlayerLogin {
    static constexpr auto fullName = "Vantrel.GameManager.PersistentData.AuthData";
    void Describe(Fields& fields) override { PlayerLogin::Describe(fields); }
    PlayerLogin& Login() { return *this; }
};

// Another player's login while the device is changing to him, else empty.  A start that finds one finishes the change.
struct NextAuthData : DataStoreBase, PlayerLogin {
    static constexpr auto fullName = "Vantrel.GameManager.PersistentData.NextAuthData";
    void Describe(Fields& fields) override { PlayerLogin::Describe(fields); }
    PlayerLogin& Login() { return *this; }
};

#pragma once

// A certificate for the server, and the authority that vouches for it, all in PEM.  The authority's key is thrown away
// at once, so a game that trusts it trusts this one certificate and no other.
struct Certificates {
    std::string authority, server, serverKey;

    static Certificates Issue(const std::vector<std::string>& hosts);
    void Describe(Fields& fields) {
        fields("authority", authority);
        fields("server", server);
        fields("serverKey", serverKey).Secret();
    }
};

#pragma once

// Where hosts are found and who vouches for them.  Empty, the world's names and the system's certificates count; a game
// server on this machine needs both:  {"hosts": {"api.brevlin.test": "127.0.0.1:8443"}, "caFile": "ca.pem"}
struct NetworkSettings {
    std::map<std::string, std::string> hosts;
    std::string caFile;                          // trusted besides the system's certificates
    bool offline = false;                        // nothing is contacted: every connection fails at once
    std::uint64_t mostBytesOfAnswer = 64 << 20;  // it stands in memory; what is larger is refused
    std::string testerKey;                       // opens the commands of the local game server

    void Describe(Fields& fields) {
        fields("hosts", hosts);
        fields("caFile", caFile);
        fields("offline", offline);
        fields("mostBytesOfAnswer", mostBytesOfAnswer);
        fields("testerKey", testerKey).Secret();
    }

    // A browser does not know the hosts of a server on this machine, and would not trust its certificate.
    std::string ForBrowser(const std::string& address) const;
};

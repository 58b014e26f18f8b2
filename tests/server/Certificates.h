#pragma once

// Made anew for every run: an authority of our own, and a server that it vouches for.
struct Certificates {
    explicit Certificates(const std::vector<std::string>& hosts);
    std::string authority, server, serverKey;  // PEM
};

#include "TestServer.h"

#include <iostream>

// server [PORT]: plays the game server until the end of its input.  It prints the settings with which the game finds
// it:
//   export BREVLIN_HOSTS='{...}' BREVLIN_CA_FILE=...
// Each line of input is a trouble for the next calls:  {"route": "PUT /session", "times": 2, "status": 503}
int main(int count, char** arguments) {
    TestServer server(count > 1 ? std::atoi(arguments[1]) : 8443);
    Json hosts = ToJson(server.settings.hosts);
    fmt::print("export BREVLIN_HOSTS='{}' BREVLIN_CA_FILE={}\n", PrintJson(hosts), server.settings.caFile);
    std::fflush(stdout);
    for (std::string line; std::getline(std::cin, line);)
        Guard("a trouble", [&] {
            Trouble trouble;
            FromJson(ParseJson(line), trouble);
            server.Add(trouble);
        });
}

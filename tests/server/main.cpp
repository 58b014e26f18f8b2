#include "TestServer.h"

#include <iostream>

// server [PORT]: plays the game server until the end of its input.  It prints the settings with which a game finds it.
// Each line of input is a trouble for the next calls:  {"route": "PUT /session", "times": 2, "status": 503}
int main(int count, char** arguments) {
    TestServer server(count > 1 ? std::atoi(arguments[1]) : 8443);
    std::cout << ToJson(server.settings).dump() << std::endl;
    for (std::string line; std::getline(std::cin, line);)
        Guard("a trouble", [&] {
            Trouble trouble;
            FromJson(Json::parse(line), trouble);
            server.Add(trouble);
        });
}

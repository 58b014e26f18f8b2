// What the game server sends to drive a game in automated tests.
#include "packages/CommandService/WebsocketCommandService.h"
#include "packages/gamemanager/GmTypes.h"

extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size) {
    SetLogSink([](LogLevel, const std::string&) {});
    const GMConfig config;
    GmRemoteTestingConnector connector(nullptr, "", config, nullptr);
    ConnectivityService connectivity;
    WebsocketCommandService service(&connector, &connectivity);
    connector.OnMessageReceived.Raise(std::string(data, size));
    return 0;
}

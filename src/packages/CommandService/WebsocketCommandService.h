#pragma once
#include "packages/ConnectivityService/Retry.h"
#include "packages/gamemanager/GmRemoteTestingConnector.h"

// A message of the game server: {"Name": "SetCurrency", "Config": {...}}.
struct CommandConfig {
    std::string Name;
    Json Config = Json::object();

    void Describe(Fields& fields) {
        fields("Name", Name);
        fields("Config", Config);
    }
};

// Lets the game server drive a running game in automated tests: it carries out each command as it arrives, and answers
// nothing.  The server's remote settings switch it on.
class WebsocketCommandService : public IService {
public:
    using Command = std::function<void(const Json& config)>;

    WebsocketCommandService(Ref<GmRemoteTestingConnector> connector, Ref<ConnectivityService> connectivity);

    void RegisterCommand(const std::string& key, Command command) { commands[key] = std::move(command); }
    const std::map<std::string, Command>& GetRegisteredCommands() const { return commands; }
    bool TryExecuteCommand(const CommandConfig& config);  // false when it is unknown or fails, which is logged

    Task<bool> Init();           // true once the channel is open; whoever asks meanwhile waits for the same attempt
    Task<bool> StopListening();  // true when it was open
    Task<bool> Reconnect();      // for another player, once Init was called
    void Disable();              // for good
    bool IsInitialised() const { return isInitialised; }
    // What the command DebugLog says.
    LogSink writeToLog = [](LogLevel level, const std::string& text) { ::Log(level, text, std::source_location()); };

private:
    Task<bool> Connect();
    Task<> ReturnToServer();
    void OnMessageReceived(const std::string& text);
    void OnDisconnect(CloseStatusCode reason);

    Ref<GmRemoteTestingConnector> connector;
    std::map<std::string, Command> commands;
    std::optional<Task<bool>> attempt;
    bool isEnabled = true, isInitialised = false;
    static constexpr int mostReturns = 4;
    int returns = 0;  // since the connection has broken
    Retry returning;
};

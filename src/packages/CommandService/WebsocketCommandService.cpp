/*
 * Runs commands that arrive as JSON over the connector: OnMessageReceived reads name and
 * parameters, and TryExecuteCommand calls the function registered for the name. Whoever wants the
 * channel open goes through Init, which shares one running attempt among all callers. When
 * listening breaks with an exception, `returning` calls ReturnToServer, which tries Init again a
 * limited number of times.
 */
#include "WebsocketCommandService.h"

#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.CommandService.WebsocketCommandService");

static void WriteToLog(const Json& config, const LogSink& write) {
    struct DebugLogConfig {
        std::string Type = "Info", Message;
        void Describe(Fields& fields) {
            fields("Type", Type);
            fields("Message", Message);
        }
    } line;
    FromJson(config, line, {.anyCase = true});
    // The type is compared exactly, so "warn" or an unknown word is written as Info.
    const LogLevel level = line.Type == "Warn"    ? LogLevel::Warn
                           : line.Type == "Error" ? LogLevel::Error
                                                  : LogLevel::Info;
    write(level, line.Message);
}

WebsocketCommandService::WebsocketCommandService(Ref<GmRemoteTestingConnector> connector,
                                                 Ref<ConnectivityService> connectivity)
    : connector(connector),
      returning(connectivity, [this] { (void)ReturnToServer(); }, {.firstSeconds = 5, .longestSeconds = 60}) {
    connector->OnMessageReceived.Add(this, &WebsocketCommandService::OnMessageReceived);
    connector->OnDisconnect.Add(this, &WebsocketCommandService::OnDisconnect);
    // Reads writeToLog at each call, so a sink that is set later is used as well.
    RegisterCommand("DebugLog", [this](const Json& line) { WriteToLog(line, writeToLog); });
}

Task<bool> WebsocketCommandService::Init() {
    if (!isEnabled) co_return false;
    // An attempt that has ended is replaced, even a successful one, since the connection may have
    // closed since. When it is still open, Connect returns at once.
    if (!attempt || attempt->IsEnded()) attempt = Connect();
    co_return co_await *attempt;
}

Task<bool> WebsocketCommandService::Connect() {
    const bool isOpen = connector->IsConnected() || co_await connector->ConnectAsync(2, 5000);
    // A failed attempt does not take back an earlier success; only StopListening does, after it
    // has disconnected.
    isInitialised |= isOpen;
    co_return isOpen;
}

Task<bool> WebsocketCommandService::StopListening() {
    // Comes before the check, because a return may be pending just when the connection is closed.
    returning.Succeeded();
    if (!connector->IsConnected() || !co_await connector->DisconnectAsync()) co_return false;
    isInitialised = false;
    co_return true;
}

Task<bool> WebsocketCommandService::Reconnect() {
    if (!attempt) co_return false;
    // Lets a running attempt finish first, so that the disconnect does not cut into it and Init
    // begins a new one.
    co_await *attempt;
    co_await connector->DisconnectAsync();
    co_return co_await Init();
}

void WebsocketCommandService::Disable() {
    // Set before the channel closes, so commands that arrive meanwhile are ignored and Init opens
    // nothing more.
    isEnabled = false;
    (void)StopListening();
}

void WebsocketCommandService::OnMessageReceived(const std::string& text) {
    if (!isEnabled) return;
    Json message;
    try {
        message = ParseJson(text);
    } catch (const DataError& error) {
        return debug.Error("[WebsocketCommandService] Deserialization failed due to a syntax error: {}", error.what());
    }
    if (message.is_null()) return;
    CommandConfig config;
    try {
        // An unknown member refuses the whole command. Otherwise a misspelt "Confg" would run it
        // with empty parameters.
        FromJson(message, config, {.anyCase = true, .unknown = [](const std::string& member) {
                                       throw DataError("no command has the member " + member);
                                   }});
    } catch (const DataError& error) {
        return debug.Error("[WebsocketCommandService] Command failed to deserialize: {}", error.what());
    }
    TryExecuteCommand(config);
}

bool WebsocketCommandService::TryExecuteCommand(const CommandConfig& config) {
    auto command = commands.find(config.Name);
    if (command == commands.end()) {
        debug.Error("[WebsocketCommandHandler] No command registered to Name: {}", config.Name);
        return false;
    }
    try {
        Command(command->second)(config.Config);  // a copy, since it may register another in its place
        return true;
    } catch (const std::exception& error) {
        debug.Error("[WebsocketCommandHandler] Error executing command: {}: {}", config.Name, error.what());
        return false;
    }
}

void WebsocketCommandService::OnDisconnect(CloseStatusCode reason) {
    debug.Info("[WebsocketCommandService] Listener disconnecting because: {}", std::string(ToJson(reason)));
    if (reason != CloseStatusCode::ListenException) return;  // a server that closes it has ended the test
    // Each break gets its full number of tries.
    returns = 0;
    returning.Failed();
}

// A server that was restarted is heard again, if that does not take long.
Task<> WebsocketCommandService::ReturnToServer() {
    // The service may be gone after the wait, so `self` is tested before a member is touched.
    Ref<WebsocketCommandService> self = this;
    const bool isOpen = co_await Init();
    // With mostReturns at 4, three failures report false and the fourth reports true, as an open
    // channel does.
    if (self && isEnabled) returning.EndedWith(isOpen || ++returns == mostReturns);
}

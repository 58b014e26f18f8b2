/*
 * Runs `connect`, then `postConnect`, and ends in Finish whether or not they fail. An exception
 * from `postConnect` is only logged, while one from `connect` is passed on.
 */
#include "DeferredConnector.h"

#include "game/framework/Refs.h"

Task<> DeferredConnector::ConnectAsync() {
    isConnectionInProgress = true;
    begunAt = MainLoop::Current().time;
    response = ResponseType::NetworkError;
    try {
        co_await connect();
        co_await RunPostConnectTasks();
    } catch (...) {
        Finish();
        throw;
    }
    Finish();
}

Task<> DeferredConnector::RunPostConnectTasks() {
    try {
        co_await postConnect();
    } catch (const std::exception& error) {
        Log(LogLevel::Warn,
            fmt::format("DeferredConnector.ConnectAsync() has failed with exception `{}`", error.what()));
    }
}

void DeferredConnector::Finish() {
    benchmarker->Stop();
    benchmarker->Report([](const std::string& text) { Log(LogLevel::Info, text); });
    // Cleared before the event is raised: Relogin ignores an end that comes while a connection is
    // in progress.
    isConnectionInProgress = false;
    OnDeferredConnectionCompleted.RaiseGuarded("the end of the connection", response);
}

#pragma once
#include "Benchmarker.h"
#include "game/framework/application/IDeferredConnector.h"

// Takes the game online without anybody waiting for it.  Whatever fails on the way, the end is announced exactly once.
class DeferredConnector : public IDeferredConnector {
public:
    using Step = std::function<Task<>()>;
    // `connect` logs in, sets `response` and updates the content.  `postConnect` runs the features' refreshes.
    DeferredConnector(Step connect, Step postConnect, std::shared_ptr<IBenchmarker> benchmarker)
        : connect(std::move(connect)),
          postConnect(std::move(postConnect)),
          benchmarker(std::move(benchmarker)) {}

    Task<> ConnectAsync();  // throws what `connect` throws, after the end was announced
    void ConnectAndReport() { (void)ConnectAsync(); }
    bool IsConnectionInProgress() const override { return isConnectionInProgress; }

    ResponseType response = ResponseType::NetworkError;  // until the login has answered

private:
    Task<> RunPostConnectTasks();
    void Finish();

    const Step connect, postConnect;
    const std::shared_ptr<IBenchmarker> benchmarker;
    bool isConnectionInProgress = false;
};

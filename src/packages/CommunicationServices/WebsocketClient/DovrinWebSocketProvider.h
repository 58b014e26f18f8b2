#pragma once
#include "packages/CommunicationServices/NetworkSettings.h"

#include <thread>

ENUM(ProviderSocketState, None, Connecting, Open, CloseSent, CloseReceived, Closed, Aborted);

// One websocket.  It carries whole texts; binary messages are dropped.
class IWebSocket {
public:
    virtual ~IWebSocket() = default;
    virtual ProviderSocketState State() const = 0;
    virtual bool HasOpened() const = 0;     // even if it has closed since
    virtual std::string Error() const = 0;  // why it was aborted
    virtual void Send(std::string text) = 0;
    virtual bool TryReceive(std::string& text) = 0;
    virtual void Close() = 0;  // says goodbye and waits for the other side's
    virtual void Abort() = 0;
};

// The game's one road to websockets.  They all run on one thread, which begins with the first.
class DovrinWebSocketProvider {
public:
    // After such a silence the other side is asked whether it is still there, and soon counts as gone.
    explicit DovrinWebSocketProvider(NetworkSettings settings = {}, int secondsOfSilence = 15);
    ~DovrinWebSocketProvider();
    std::shared_ptr<IWebSocket> Connect(const std::string& uri);  // throws UrlError

    struct Machine;

private:
    std::shared_ptr<Machine> machine;
    std::jthread thread;
};

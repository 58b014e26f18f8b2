#pragma once
#include "game/framework/Refs.h"
#include "packages/gamemanager/GmTypes.h"

// The login, which runs after the first scene has opened.  A feature that needs fresh data from the server reads
// IsConnectionInProgress first, and only then listens for the end: a listener that comes late hears nothing.
class IDeferredConnector : public Tracked {
public:
    virtual bool IsConnectionInProgress() const = 0;
    double begunAt = MainLoop::Current().time;          // the present connection, or the last one
    Event<ResponseType> OnDeferredConnectionCompleted;  // exactly once for each connection, with the login's result
};

inline bool IsLoginUnderWay() {  // false before the running game has a connector
    return Project().DeferredConnector && Project().DeferredConnector->IsConnectionInProgress();
}

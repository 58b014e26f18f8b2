#pragma once
#include "ServerFolder.h"

// Makes this process a game of the server in that folder, and returns how to reach it.  The server is started in the
// background if none runs, and replaced if it runs another program or other content.  It ends by itself soon after its
// last game.  Throws when it can't start.  Call this before the process has threads.
NetworkSettings JoinBackgroundServer(ServerFolder& folder, const std::string& contentFolder);

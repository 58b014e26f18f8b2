#pragma once

class WebsocketCommandService;

// What the game server may tell this game to do, beside writing to its log.
void RegisterRemoteCommands(WebsocketCommandService& service);

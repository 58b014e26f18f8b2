#pragma once

// A feature's client of the game server that keeps something of the player.
class IPlayerClient {
public:
    virtual ~IPlayerClient() = default;
    virtual Task<> Refresh() { co_return; }  // the connection is there, or back
    virtual void Invalidate() {}             // what is kept belongs to another player now
    virtual void LeavePlayer() {}  // before the stored login changes: deletes what must never meet another login
    virtual Task<> SwitchPlayer(std::string) { co_return; }  // to this one, as whom the game is connected already
    virtual void Reset(const std::string&) {}                // forgets this player
};

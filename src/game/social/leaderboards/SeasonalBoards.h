#pragma once
#include "base/Base.h"
#include "packages/gamemanager/GmTypes.h"

// What the seasonal boards of players and those of clans have in common: one board of a region and one of the whole
// world, which are refreshed together while somebody looks at them.
class SeasonalBoards : public Tracked {
public:
    struct Season {
        DateTime ends;
        bool isKnown = false;  // the server has told who is on the board, if anybody
    };
    virtual const Season& SeasonOf(bool isLocal) const = 0;
    virtual std::string RegionCode() const = 0;

    bool UpdatingLeaderboards() const { return !updating.IsEnded(); }
    Event<> OnLeaderboardsUpdated;  // a board has new rows, or an update has ended

    void RequestUpdate();                // of both boards; dropped if the last one was less than a minute ago
    void EndPause() { nextUpdate = 0; }  // the next request is taken

protected:
    explicit SeasonalBoards(IOnlineAuthenticator& login) : login(login) {}
    virtual Task<> Update() = 0;
    void OnUpdateEnded();

    IOnlineAuthenticator& login;
    std::string owner;            // the player who asked for these boards
    std::int64_t nextUpdate = 0;  // not before

private:
    Task<> updating;
};

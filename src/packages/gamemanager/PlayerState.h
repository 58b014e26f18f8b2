#pragma once
#include "Responses.h"

// The game's part of the player-state document.  It never changes once it is made, and shares nothing with the live
// models: a worker thread reads it, and may be the one that destroys it.
class PlayerState {
public:
    virtual ~PlayerState() = default;
    virtual Json ToJson() const = 0;  // an object; the client puts "internalData" before its members
};
using PlayerStatePtr = std::shared_ptr<const PlayerState>;

// The device's copy and the server's.
struct MergeOperation {
    bool localBeganEmpty = false;  // the device had no readable save, and has not met the server's since
    PlayerStatePtr local;          // null when the device has none
    PlayerStatePtr remote;         // never null
};

// What the player-state client needs of the game.  All of it is called on the main thread.
class IPlayerStateOwner {
public:
    virtual ~IPlayerStateOwner() = default;
    virtual PlayerStatePtr ReadState(const Json& document) = 0;  // throws when it can't be read at all
    virtual PlayerStatePtr CurrentState() = 0;  // the live models as they are now; null before the game has any

    // Merges `operation.remote` into `operation.local`, makes the result the game's state before it returns, and
    // returns it.  Null means that the server's copy needs a newer build: nothing changes, and uploads stop.
    virtual PlayerStatePtr PerformMerge(const MergeOperation& operation) = 0;

    virtual void OnUploaded(const PlayerState&) {}  // the server's copy is this one now

    virtual bool AllowsUpload() { return true; }  // the game's own conditions, such as "no account is being linked"
};

// A service that keeps a section of its own in the document's "internalData".  It is called on the main thread.
class IPlayerStateProvider {
public:
    virtual ~IPlayerStateProvider() = default;
    virtual std::string Name() const = 0;
    virtual void Initialise() {}
    virtual Json GetStateData() = 0;
    virtual void MergeStateData(const Json& others) = 0;         // folds in what the server has of another device
    virtual void LoadStateData(const Json& serialisedData) = 0;  // an object, or null for a section that is none
    virtual void Clear() = 0;
};

struct GetRemotePlayerStateResult : IRemoteState {
    Json data;              // null when the fetch failed or found none
    std::string updatedAt;  // as the server wrote it
    std::string etag;
    bool wasError = false;
    int statusCode = 0;

    bool WasNon404Error() const override { return wasError && statusCode != 404; }
    bool IsNullData() const override { return data.is_null(); }
};

ENUM(PutPlayerStateResult, Succuss, Failure, Failure_Etag_Mismatch);

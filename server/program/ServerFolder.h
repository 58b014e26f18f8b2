#pragma once
#include "packages/CommunicationServices/NetworkSettings.h"

// The folder in which the server and its games meet.  Who is there is told by locks on one file, which the system
// releases when a process ends, however it ends.  A lock stays with its process across exec, and no child inherits it.
class ServerFolder {
public:
    enum class Lock {
        Server,   // held by the server while it runs
        Games,    // shared by all games; the server takes it in order to end
        Starter,  // held while somebody finds, starts or replaces the server
    };
    // What the running server tells others about itself.
    struct Notice {
        NetworkSettings settings;
        std::string version;
        void Describe(Fields& fields) {
            fields("settings", settings);
            fields("version", version);
        }
    };

    explicit ServerFolder(std::string path);  // makes it, for this user only; throws
    static std::string DefaultPath();         // BREVLIN_SERVER_FOLDER, or beside the player's own folder

    bool TryTake(Lock lock);
    void Take(Lock lock);  // waits for it, and throws when that takes too long
    void Share(Lock lock);
    void Release(Lock lock);
    std::optional<int> HolderOf(Lock lock) const;  // another process, by its id

    void Publish(const Notice& notice) const;
    std::optional<Notice> ReadNotice() const;

    const std::string path;
    int Descriptor() const { return descriptor; }

private:
    bool Set(Lock lock, short kind);
    void WaitFor(Lock lock, short kind);
    int descriptor;  // never closed: that would release the locks
};

#pragma once
#include "base/Base.h"

class PackPriorityManager;
class QJContentDownloader;

// Releases the most wanted packs to the download service, four at a time.  Two places are kept for what the player
// waits for, and one more for what is needed soon, so that nothing of that waits behind packs for later.
class QJDownloadSlotManager : public Tracked {
public:
    QJDownloadSlotManager(QJContentDownloader& downloader, PackPriorityManager& packPriorities);
    void UpdateSlots();

    struct Slot {
        float MinPriority;
        std::string Pack = {};  // empty: vacant
    };
    const std::array<Slot, 4>& Slots() const { return slots; }

private:
    bool IsWaiting(const std::string& pack) const;
    QJContentDownloader& downloader;
    PackPriorityManager& packPriorities;
    std::array<Slot, 4> slots = {Slot{1}, Slot{1}, Slot{0.6f}, Slot{0.00001f}};
};

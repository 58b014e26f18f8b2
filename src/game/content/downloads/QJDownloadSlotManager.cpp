/*
 * Shares four slots among the packs that wait for download, starting anew whenever a pack changes
 * state or the priorities are reordered. Each run frees finished slots, fills vacant ones in the
 * order of the priority list, and then passes the priorities on to the downloader.
 */
#include "QJDownloadSlotManager.h"

#include "QJContentDownloader.h"
#include "game/content/needs/PackPriorityManager.h"

QJDownloadSlotManager::QJDownloadSlotManager(QJContentDownloader& downloader, PackPriorityManager& packPriorities)
    : downloader(downloader),
      packPriorities(packPriorities) {
    downloader.OnPackStateChanged.Add(this, &QJDownloadSlotManager::UpdateSlots);
    packPriorities.OnPackPriorityListReordered.Add(this, &QJDownloadSlotManager::UpdateSlots);
}

bool QJDownloadSlotManager::IsWaiting(const std::string& pack) const {
    DLCFileState state = downloader.GetPackDownload(pack).State;
    return state == DLCFileState::Initialise || state == DLCFileState::ReadyToDownload;
}

void QJDownloadSlotManager::UpdateSlots() {
    auto isVacant = [](const Slot& slot) { return slot.Pack.empty(); };
    // A slot is freed once its pack neither waits nor downloads, so installing or failing makes
    // room for the next one.
    for (Slot& slot : slots)
        if (!isVacant(slot) && !IsWaiting(slot.Pack)
            && downloader.GetPackDownload(slot.Pack).State != DLCFileState::Downloading)
            slot.Pack.clear();

    for (auto& [name, priority] : packPriorities.GetPrioritizedPackList()) {
        if (std::ranges::none_of(slots, isVacant)) break;
        if (std::ranges::count(slots, name, &Slot::Pack) || !IsWaiting(name)) continue;
        // The first vacant slot whose minimum fits is taken. Priority 0.7 is too low for the two
        // slots at 1 and gets the one at 0.6, or else the last; priority 0 gets none.
        auto slot =
            std::ranges::find_if(slots, [&](auto& slot) { return isVacant(slot) && slot.MinPriority <= priority; });
        if (slot != slots.end()) slot->Pack = name;
    }
    // Also to those that had their slot before: a file forgets its priority whenever it starts over.
    for (const Slot& slot : slots)
        if (!isVacant(slot)) downloader.SetPackPriority(slot.Pack, packPriorities.GetPackPriority(slot.Pack));
}

/*
 * Turns the results of saves into one notice: the first failure on a full disk starts Tell, and a
 * success rearms it.
 */
#include "FullDiskNotice.h"

#include "engine/Screen.h"
#include "game/menu/steps/StepWaits.h"

void FullDiskNotice::OnSaveEnded(bool isOnDisk) {
    if (isOnDisk) isKnown = false;
    if (isOnDisk || isKnown || !files.IsDiskFull()) return;
    isKnown = true;
    telling.Stop();  // it may still wait since an earlier failure
    telling = Tell();
}

Routine FullDiskNotice::Tell() {
    // Checked again when the popup is asked for, so a save that succeeded meanwhile calls it off.
    co_await Announce([this] { return isKnown ? LoadScreen<DiskFullPopup>(DiskFullPopup::PopupPath) : nullptr; });
}

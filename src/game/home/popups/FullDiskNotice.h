#pragma once
#include "game/framework/popups/AbstractPopupController.h"
#include "packages/FileManagement/FileSystem.h"

// Says that progress can't be saved, and what the player can do about it.
class DiskFullPopup : public AbstractPopupController {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/DiskFullPopup";
    void InitWithSpoofData() override {}
};

// Tells the player once that nothing is saved any more, until a save succeeds.
class FullDiskNotice : public Tracked {
public:
    explicit FullDiskNotice(const UnencryptedFileSystem& files) : files(files) {}
    ~FullDiskNotice() { telling.Stop(); }
    void OnSaveEnded(bool isOnDisk);

private:
    Routine Tell();

    const UnencryptedFileSystem& files;
    Routine telling;
    bool isKnown = false;
};

#pragma once
#include "engine/Scene.h"
#include "packages/FileManagement/FileSystem.h"

// Hands the player's files to the components of a scene object, which can't ask the start-up for them.
class RequiresFileSystems : public Component {
public:
    const FileSystem* UnencryptedFileSystem = nullptr;
    const FileSystem* EncryptedFileSystem = nullptr;

    // Does nothing for an object that doesn't ask for them.
    static void SetRequiredFileSystems(SceneObject& object, const FileSystem& plain, const FileSystem& encrypted) {
        auto asks = object.Get<RequiresFileSystems>();
        if (!asks) return;
        asks->UnencryptedFileSystem = &plain;
        asks->EncryptedFileSystem = &encrypted;
    }
};

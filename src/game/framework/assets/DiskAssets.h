#pragma once
// Downloaded pictures that take the place of the built-in ones on the screens of an event.
#include "engine/Painter.h"
#include "engine/Scene.h"
#include "packages/FileManagement/FileSystem.h"

class Image;

struct SpriteBorder {  // nine-slice margins, in pixels of the picture
    int Left = 0, Top = 0, Right = 0, Bottom = 0;
    bool Fits(const Picture& picture) const;  // what is stretched between them looks the same from one to the other
    std::string ToText() const;               // "60 60 60 64"
    static SpriteBorder FromText(const std::string& text);
};

// A folder of downloaded files.
class DiskAssetContainer {
public:
    explicit DiskAssetContainer(std::string path) : files(std::move(path)) {}
    std::optional<std::string> FindAssetPath(const std::string& name) const;
    std::shared_ptr<const Picture> FindAssetAsSprite(const std::string& name, const SpriteBorder& border = {}) const;
    void FindAndApplyToGameObjectHierarchy(Ref<SceneObject> root) const;  // to all DiskAssetTargets there

private:
    UnencryptedFileSystem files;
};

class DiskAssetTarget : public Component {
public:
    virtual void ApplyDiskAssetContainer(const DiskAssetContainer& container) = 0;
};

// An image shows a downloaded picture, where there is one.
class DiskAssetImageTarget : public DiskAssetTarget {
public:
    void ApplyDiskAssetContainer(const DiskAssetContainer& container) override;
    void Describe(Fields& fields) override;

private:
    Ref<Image> image;  // else the one on the same object
    std::string assetImageName;
    SpriteBorder spriteBorder;
    bool updateActiveStateIfAssetAttemptedApplied = false;  // without the picture the object is hidden
    std::vector<Ref<SceneObject>> objectsToDeactivateIfAssetFound, objectsToActivateIfAssetFound;
};

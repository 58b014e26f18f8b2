#include "DiskAssets.h"

#include "engine/Pictures.h"
#include "engine/Widgets.h"

std::string SpriteBorder::ToText() const { return fmt::format("{} {} {} {}", Left, Top, Right, Bottom); }

SpriteBorder SpriteBorder::FromText(const std::string& text) {
    SpriteBorder border;
    char end;
    if (std::sscanf(text.c_str(), "%d %d %d %d%c", &border.Left, &border.Top, &border.Right, &border.Bottom, &end) != 4)
        throw DataError("expected four margins like \"60 60 60 64\": left, top, right, bottom");
    return border;
}

std::optional<std::string> DiskAssetContainer::FindAssetPath(const std::string& name) const {
    auto path = files.GetPathInside(name);
    return path && files.FileExists(*path) ? path : std::nullopt;
}

std::shared_ptr<const Picture> DiskAssetContainer::FindAssetAsSprite(const std::string& name,
                                                                     const SpriteBorder& border) const {
    auto path = FindAssetPath(name);
    auto file = path ? files.LoadFile(*path) : FileResult<std::string>();
    auto texture = path && file ? DecodePicture(*file) : nullptr;
    if (!texture) return nullptr;
    Picture picture = CutPicture(name, texture, {0, 0, float(texture->width), float(texture->height)});
    picture.left = float(border.Left), picture.top = float(border.Top);
    picture.right = float(border.Right), picture.bottom = float(border.Bottom);
    return std::make_shared<Picture>(std::move(picture));
}

void DiskAssetContainer::FindAndApplyToGameObjectHierarchy(Ref<SceneObject> root) const {
    if (!root) return;
    for (const Ref<DiskAssetTarget>& target : root->GetAll<DiskAssetTarget>(true))
        Guard("a downloaded picture", [&] { target->ApplyDiskAssetContainer(*this); });
}

void DiskAssetImageTarget::ApplyDiskAssetContainer(const DiskAssetContainer& container) {
    Ref<Image> image = Object().Get<Image>();
    auto sprite = container.FindAssetAsSprite(assetImageName, spriteBorder);
    bool isApplied = image && sprite;
    if (isApplied) {
        image->sprite = sprite;
        for (auto& object : objectsToDeactivateIfAssetFound) object->SetActive(false);
        for (auto& object : objectsToActivateIfAssetFound) object->SetActive(true);
    }
    if (updateActiveStateIfAssetAttemptedApplied) Object().SetActive(isApplied);
}

void DiskAssetImageTarget::Describe(Fields& fields) {
    fields("assetImageName", assetImageName);
    fields("spriteBorder", spriteBorder);
    fields("updateActiveStateIfAssetAttemptedApplied", updateActiveStateIfAssetAttemptedApplied);
    fields("objectsToDeactivateIfAssetFound", objectsToDeactivateIfAssetFound);
    fields("objectsToActivateIfAssetFound", objectsToActivateIfAssetFound);
}

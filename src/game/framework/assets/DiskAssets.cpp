/*
 * Puts downloaded pictures on the images of a scene. A container finds the targets under a root
 * and hands itself to each; the target asks it for its picture by name, shows it if there is one,
 * and switches other objects to match. The margins for stretching a picture are read from text and
 * can be tested against its pixels.
 */
#include "DiskAssets.h"

#include "engine/Pictures.h"
#include "engine/Widgets.h"

// A gradient may run through it, but no edge.
static bool AreAlike(std::uint32_t one, std::uint32_t other) {
    // The limit holds for each of the four bytes of a pixel: 100 beside 112 passes, 100 beside 113
    // doesn't.
    constexpr int step = 12;
    for (int shift = 0; shift < 32; shift += 8)
        if (std::abs(int(one >> shift & 255) - int(other >> shift & 255)) > step) return false;
    return true;
}

bool SpriteBorder::Fits(const Picture& picture) const {
    const Texture& texture = *picture.texture;
    const int right = texture.width - Right, bottom = texture.height - Bottom;
    if (Left + Top + Right + Bottom == 0) return true;
    // At least one column and one row must remain between the margins: with 60 on both sides, a
    // width of 121 passes and 120 fails.
    if (Left >= right || Top >= bottom) return false;
    auto pixel = [&](int x, int y) {
        return texture.pixels[std::size_t(y) * std::size_t(texture.width) + std::size_t(x)];
    };
    const bool isFlat = Top + Bottom == 0;  // it keeps its proportions
    for (int y = 0; y < texture.height; ++y)
        for (int x = 0; x < texture.width; ++x) {
            // Each pixel is compared with its left neighbour, so the test starts one past the
            // margin: with Left at 60, the first pair is 60 and 61.
            const bool isAcross =
                x > Left && x < right && y < bottom;  // below there may be a tail that points somewhere
            if (isAcross && !AreAlike(pixel(x, y), pixel(x - 1, y))) return false;
            // This holds for all columns, also those in the side margins, as the sides are
            // stretched downwards too.
            if (!isFlat && y > Top && y < bottom && !AreAlike(pixel(x, y), pixel(x, y - 1))) return false;
        }
    return true;
}

std::string SpriteBorder::ToText() const { return fmt::format("{} {} {} {}", Left, Top, Right, Bottom); }

SpriteBorder SpriteBorder::FromText(const std::string& text) {
    SpriteBorder border;
    char end;
    // The %c catches anything after the fourth number: "60 60 60 64" gives 4, "60 60 60 64x" gives
    // 5 and "60 60 60" gives 3, so only 4 is right.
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
    // The path is tested again, so that the result standing in for a missing file is never
    // decoded.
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
    Ref<Image> target = image ? image : Object().Get<Image>();
    auto sprite = container.FindAssetAsSprite(assetImageName, spriteBorder);
    // A picture without an image to show it counts as not found.
    bool isApplied = target && sprite;
    if (isApplied) {
        target->sprite = sprite;
        // The deactivations come first, so an object in both lists ends up active.
        for (auto& object : objectsToDeactivateIfAssetFound) object->SetActive(false);
        for (auto& object : objectsToActivateIfAssetFound) object->SetActive(true);
    }
    // This runs on success too, so a later call that finds the picture shows an object that an
    // earlier one hid.
    if (updateActiveStateIfAssetAttemptedApplied) Object().SetActive(isApplied);
}

void DiskAssetImageTarget::Describe(Fields& fields) {
    fields("image", image);
    fields("assetImageName", assetImageName);
    fields("spriteBorder", spriteBorder);
    fields("updateActiveStateIfAssetAttemptedApplied", updateActiveStateIfAssetAttemptedApplied);
    fields("objectsToDeactivateIfAssetFound", objectsToDeactivateIfAssetFound);
    fields("objectsToActivateIfAssetFound", objectsToActivateIfAssetFound);
}

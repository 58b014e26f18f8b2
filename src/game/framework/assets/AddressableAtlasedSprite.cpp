/*
 * Loads a picture by its pack and name and puts it on the image of the same object. With a runtime
 * reference the component manages the picture itself; with a native sprite, enabling and disabling
 * leave the image alone until the next runtime reference.
 */
#include "AddressableAtlasedSprite.h"

#include "engine/Widgets.h"
#include "game/framework/Refs.h"
#include "packages/AssetBundles/AssetManager.h"

AtlasedSpriteReference AtlasedSpriteReference::FromText(const std::string& text) {
    if (text.empty()) return {};
    const auto bracket = text.find('[');
    if (bracket == std::string::npos || !text.ends_with("]"))
        throw DataError(fmt::format("expected a pack and its picture, like pack[picture], and not \"{}\"", text));
    // For "built-in-offers[Offers/crate]", 29 characters with the bracket at 15, the picture's
    // name has 29 - 15 - 2 = 12.
    return {text.substr(0, bracket), text.substr(bracket + 1, text.size() - bracket - 2)};
}

void AddressableAtlasedSprite::SetRuntimeReference(AtlasedSpriteReference reference) {
    // After a native sprite even the same reference has to load again, as the image shows
    // something else.
    if (isAutoManaged && reference == addressableSprite) return;
    isAutoManaged = true;
    // An empty reference loads nothing, so without this the old picture would stay.
    ReleaseAssets();
    addressableSprite = std::move(reference);
    LoadAndAssign();
}

void AddressableAtlasedSprite::SetNativeSprite(std::shared_ptr<const Picture> sprite) {
    isAutoManaged = false;
    Show(std::move(sprite));
}

void AddressableAtlasedSprite::LoadAndAssign() {
    if (!Object().Get<Image>() || addressableSprite.atlas.empty()) return;
    auto loaded = Project().AssetManager->LoadAsset<Picture>(addressableSprite.atlas, addressableSprite.sprite);
    if (!loaded)
        Log(LogLevel::Error, fmt::format("[AddressableAtlasedSprite] Failed to load Sprite '{}' for {}: {}",
                                         addressableSprite.sprite, Object().name, loaded.ErrorMessage));
    Show(loaded.Value);
}

void AddressableAtlasedSprite::Show(std::shared_ptr<const Picture> sprite) {
    if (auto image = Object().Get<Image>()) image->sprite = std::move(sprite);
}

void AddressableAtlasedSprite::Describe(Fields& fields) {
    fields("addressableSprite", addressableSprite);
    fields("releaseWhenDisabled", releaseWhenDisabled);
}

#pragma once
#include "engine/Painter.h"
#include "engine/Scene.h"

// A picture of a pack that the AssetManager knows: "built-in-offers[Offers/crate]".
struct AtlasedSpriteReference {
    std::string atlas;   // the pack
    std::string sprite;  // its picture

    bool operator==(const AtlasedSpriteReference&) const = default;
    std::string ToText() const { return atlas.empty() ? "" : fmt::format("{}[{}]", atlas, sprite); }
    static AtlasedSpriteReference FromText(const std::string& text);
};

// The image on its object shows a picture of a pack.  While it does, the pack stays loaded.
class AddressableAtlasedSprite : public Component {
public:
    const AtlasedSpriteReference& Reference() const { return addressableSprite; }
    void SetRuntimeReference(AtlasedSpriteReference reference);
    void SetNativeSprite(std::shared_ptr<const Picture> sprite);  // from now on the caller says what it shows

    void Enabled() override {
        if (isAutoManaged) LoadAndAssign();
    }
    void Disabled() override {
        if (isAutoManaged && releaseWhenDisabled) ReleaseAssets();
    }
    void Describe(Fields& fields) override;

private:
    void LoadAndAssign();
    void ReleaseAssets() { Show(nullptr); }
    void Show(std::shared_ptr<const Picture> sprite);

    AtlasedSpriteReference addressableSprite;
    bool releaseWhenDisabled = false, isAutoManaged = true;
};

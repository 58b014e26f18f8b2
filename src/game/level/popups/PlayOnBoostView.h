#pragma once
#include "engine/Scene.h"

class Image;
class Label;
struct PlayOnEntry;

struct PlayOnBoostViewElements : Component {
    Ref<Label> quantityText;
    Ref<SceneObject> quantityBadge;
    Ref<Image> boostImage;
    void Describe(Fields& fields) override;
};

// What an offer to play on brings: moves, and as many boosts as it has room for.
class PlayOnBoostView : public Component {
public:
    void Setup(const PlayOnEntry& entry);
    void SetActive(bool isActive) { Object().SetActive(isActive); }
    void Describe(Fields& fields) override;

private:
    Ref<Label> movesQuantityText;
    std::vector<Ref<PlayOnBoostViewElements>> boosts;
};

#pragma once
// Rewards as players see them.
#include "engine/Animator.h"

class Image;
class Label;

// The picture of each item that can be won or bought, and the words for it.
struct RewardSpriteConfig {
    struct Item {
        std::string sprite, ItemTypeLocKeySingular, ItemTypeLocKeyPlural;
        void Describe(Fields& fields);
    };
    std::map<std::string, Item> itemMap;

    std::string GetSpriteForItem(const std::string& item) const;  // "" for what is no such item; so the key
    std::string GetLocalizationKeyForItemType(const std::string& itemType, bool singular) const;
    void Describe(Fields& fields) { fields("itemMap", itemMap); }
};

// The component of Frames/Reward and Frames/Payout. A screen's file may give its `item` and `quantity`.
class RewardView : public Component {
public:
    Ref<Image> icon;
    Ref<Label> quantityText, infiniteTimerText;
    Ref<SceneObject> infiniteTimerRoot, infinitySymbol;

    // The item's picture and its amount. The quantity of an endless item ("Infinite...") is seconds, and shows as a
    // time.
    void Show(const std::string& item, int quantity);

    Ref<SceneObject> CollectionStart() const;     // from where a collected reward flies
    void SetTrigger(const std::string& trigger);  // without clips these two do nothing
    void SetState(const std::string& state);
    void SetScale(float scale) { Object().scale = scale; }
    void Created() override;
    void Describe(Fields& fields) override;

private:
    std::string item;
    int quantity = 0;
    Ref<Animator> animator;
};

namespace RewardContainerUtils {
// How many rewards stand in each of at most `rows` rows, so that the rows are about as long as they are many.
std::vector<int> CalculateRewardContainer(int rewards, int rows);
}

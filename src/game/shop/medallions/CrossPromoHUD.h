#pragma once
#include "engine/Animator.h"
#include "engine/Widgets.h"
#include "game/menu/services/IPromotedGames.h"

// The medallion of other games, one after another; those that the player lacks come first.
class CrossPromoHUD : public Component {
public:
    void Created() override;
    void UpdateHUD();  // each frame, also while it is hidden
    void Describe(Fields& fields) override;

private:
    using Game = IPromotedGames::Game;
    std::optional<Game> FindNext() const;
    void Cycle();
    void UpdateMedallionIcon();
    void OnPressed();

    Ref<IPromotedGames> games;
    std::optional<Game> current, next;
    std::map<std::string, std::shared_ptr<const Picture>> pictures;  // by game; null where there is none
    float lastUpdateTime = 0;
    Ref<Image> medallionImage;
    Ref<Animator> animator;
};

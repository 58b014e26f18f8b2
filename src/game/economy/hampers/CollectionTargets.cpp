/*
 * Finds the scene object to which a payout flies. The lookup is written once, in the home tab's
 * provider; the match scene replaces just its fallback object, while the side map handles lives
 * first and passes on the rest.
 */
#include "CollectionTargets.h"

#include "engine/Engine.h"
#include "game/economy/rewards/ItemCurrencyId.h"
#include "game/economy/rewards/RewardPayoutCollectionHelper.h"
#include "game/framework/Refs.h"
#include "game/framework/widgets/ObjectIdentifier.h"

FlightPlace HomeTabCollectionTargetProvider::GetTargetForPayoutType(const std::string& item) const {
    Ref<SceneObject> target = item == ItemCurrencyId::Avatar ? CurrentScene().GetNamedSceneObject("ProfileIcon")
                                                             : RewardPayoutCollectionHelper::CounterOf(item);
    // The fallback also covers an avatar when "ProfileIcon" isn't in the scene. The middle of the
    // screen goes along as the second value, for when neither object is found.
    return {target ? target : DefaultTarget(), Engine::Current().Root().Bounds().Center()};
}

Ref<SceneObject> HomeTabCollectionTargetProvider::DefaultTarget() const { return ObjectIdentifier::Find("PlayButton"); }

Ref<SceneObject> MatchGameSceneCollectionTargetProvider::DefaultTarget() const {
    return CurrentScene().GetNamedSceneObject("ItemCollectionPoint");
}

FlightPlace SideMapCollectionTargetProvider::GetTargetForPayoutType(const std::string& item) const {
    Ref<SceneObject> returnButton = CurrentScene().GetNamedSceneObject("SideMapReturnButton");
    // Without the return button, lives take the usual way through the base class.
    if (returnButton && (item == ItemCurrencyId::Heart || item == ItemCurrencyId::InfiniteLives))
        return {.object = returnButton};
    return HomeTabCollectionTargetProvider::GetTargetForPayoutType(item);
}

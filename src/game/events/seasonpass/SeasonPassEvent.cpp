/*
 * Describes the states of a season pass and decides when it is seen and when it is over. Several
 * states share the three transitions, whose conditions rest on the event's times, the content
 * check, the saved Terminated flag and the rewards still to claim.
 */
#include "SeasonPassEvent.h"

#include "game/events/home/MedallionFace.h"
#include "game/save/Player.h"

std::vector<FSMState> SeasonPassEvent::States() {
    using enum EventStateCategory;
    using Self = SeasonPassEvent;
    const FSMTransition terminate = {EventStates::Terminated, When(&Self::CanTerminate)},
                        end = {EventStates::Ending, When(&Self::CanEnd)},
                        activate = {EventStates::Active, When(&Self::CanActivate)};
    // The action of Ending uses |=, so it can set Terminated once nothing is left to claim but
    // can't clear it. CanTerminate reads that flag.
    return {
        {EventStates::Loading, Loading, {terminate, end, activate, {EventStates::PreAnnouncement, IsContentAvailable}}},
        {EventStates::PreAnnouncement, Loading, {terminate, end, activate}},
        {EventStates::Active, Active, {terminate, end}},
        {EventStates::Ending, Ending, {terminate}, [this] { Saved().Terminated |= !HasUnclaimedRewards(); }},
        {EventStates::Terminated, Terminated},
    };
}

std::vector<MedallionFace> SeasonPassEvent::Medallion() { return {}; }

std::vector<EventCollectible> SeasonPassEvent::Collectibles() const {
    return {{.Type = GmcEventCollectibleType::SeasonPassCollectibles, .UseGenericCollectibleProcessing = true}};
}

bool SeasonPassEvent::IsVisible() const {
    // Without this criterion the event stays hidden.
    const std::optional<int> level = Components.Criterion("required-level");
    return !Saved().Terminated && IsEventStarted() && level && game.player->ReachedLevel() >= *level;
}

bool SeasonPassEvent::HasUnclaimedRewards() const {
    return std::ranges::any_of(tiers, [this](const SeasonPassTier& tier) {
        // The premium reward counts only with the pass; otherwise a reward that the player can't
        // have would hold up the termination.
        return Progress.IsClaimable(tier.FreeReward) || (PremiumActive() && Progress.IsClaimable(tier.PremiumReward));
    });
}

bool SeasonPassEvent::CanTerminate() const {
    // An ended event in which nothing was collected needs no saved flag.
    return !HasUnclaimedRewards() && (Saved().Terminated || (IsEventEnded() && Collected() == 0));
}

/*
 * Answers how far one goal has come. Goals to remove all entities go by the items that remain, the
 * other counted goals by progress against a quota, and a timed score goal is never met and reports
 * no progress.
 */
#include "GameObjectives.h"

bool GameObjective::IsMet() const {
    switch (Type) {
    case ObjectiveType::RemoveAllEntities: return RemainingItems < 1;
    case ObjectiveType::TimeAttackScore: return false;
    default: return !IsTimeAttack && Progress >= Quota;
    }
}

float GameObjective::NormalisedProgress() const {
    if (Type == ObjectiveType::TimeAttackScore) return 0;
    // Dividing by at least 1 keeps a quota of 0 from dividing by zero.
    float progress = Type == ObjectiveType::RemoveAllEntities
                         ? 1 - float(RemainingItems) / float(std::max(ItemsToRemove, 1))
                         : float(Progress) / float(std::max(Quota, 1));
    return std::clamp(progress, 0.f, 1.f);
}

int GameObjective::QuantityMissing() const {
    if (Type == ObjectiveType::TimeAttackScore) return 0;
    return Type == ObjectiveType::RemoveAllEntities ? RemainingItems : std::max(Quota - Progress, 0);
}

void GameObjective::ForceInstantComplete() {
    Progress = Quota;
    RemainingItems = 0;
}

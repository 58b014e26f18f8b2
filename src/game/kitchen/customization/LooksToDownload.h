/*
 * Gives the ids of looks whose packs are wanted: what is chosen in the slots now, and what can
 * unlock within some levels. Both lists are worked out anew at the call from the kitchen and the
 * player, which are held by reference and so must outlive this object.
 */
#pragma once
#include "KitchenCustomizationController.h"
#include "KitchenCustomizationUtils.h"
#include "game/content/needs/VirtualDependencyGenerators.h"
#include "game/save/Player.h"

// The looks of the kitchen whose packs are loaded: those that the player has, and those that come soon.
struct LooksToDownload : IKitchenOptions {
    LooksToDownload(const KitchenCustomizationController& kitchen, const Player& player)
        : kitchen(kitchen),
          player(player) {}
    std::vector<std::string> SelectedOptions() const override {
        std::vector<std::string> looks;
        for (const KitchenCustomizationCategorySO& slot : kitchen.KitchenCustomizationData.Categories)
            looks.push_back(kitchen.SelectedOption(slot.CustomizationCategory));
        return looks;
    }
    std::vector<std::string> OptionsUnlockedWithin(int levels) const override {
        constexpr int passes = 8;
        const TaskIds& completed = kitchen.GetCompletedTasksIds();
        // The level is capped before levels is added, so the sum cannot overflow: level 12 and 5
        // more give 17. levels must not be negative, or the subtraction would overflow instead.
        return KitchenCustomizationUtils::GetOptionIDsThatUnlockWithPrerequisites(
            kitchen.GetAllTasks(), std::min(player.ReachedLevel(), std::numeric_limits<int>::max() - levels) + levels,
            {completed.begin(), completed.end()}, passes);
    }
    const KitchenCustomizationController& kitchen;
    const Player& player;
};

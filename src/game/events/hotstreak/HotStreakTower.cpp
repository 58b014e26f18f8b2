/*
 * Loads an event's oven and tower under two roots and steers their animators together: Build
 * collects them in pieces, and MoveTo, which works on those alone, has no effect while neither was
 * found.
 */
#include "HotStreakTower.h"

#include "HotStreakOven.h"
#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/social/SocialServices.h"
#include "game/social/profile/PlayerProfileManager.h"

// The root is emptied first, so the old piece goes even if nothing replaces it. An empty folder
// name or a missing file gives null.
Ref<SceneObject> HotStreakTower::PutIn(SceneObject& root, const std::string& folder, const char* name) {
    for (const auto& child : root.Children()) child->Destroy();
    const std::string path = fmt::format("Events/HotStreak/{}/{}", folder, name);
    const bool isThere = !folder.empty() && Engine::Current().resources.Find(path, ".xml");
    return isThere ? LoadObject(path, &root) : nullptr;
}

void HotStreakTower::Build(const HotStreakEvent& event, SceneObject& ovenRoot, SceneObject& towerRoot, int tier) {
    pieces.clear();
    if (auto oven = PutIn(ovenRoot, event.Name("ovenBackgroundFileNameRel"), "OvenBackground")) {
        oven->Get<HotStreakOven>()->SetupMultiplierTexts(event.Multipliers());
        pieces.push_back(oven->Get<Animator>());
    }
    if (auto tower = PutIn(towerRoot, event.Name("towerFileNameRel"), "Tower")) {
        if (auto pip = tower->GetInChildren<AvatarPip>(true))
            pip->SetAvatarSprite(SocialServices::Current().profile->GetPlayerIcon());
        pieces.push_back(tower->Get<Animator>());
    }
    // Target and clip get the same number, so the pieces start at their tier instead of climbing
    // to it: tier 0 has target 1 and plays clip "1".
    MoveTo(tier);
    for (const Ref<Animator>& piece : pieces)
        if (piece) piece->Play(std::to_string(tier + 1));
}

void HotStreakTower::MoveTo(int tier) const {
    for (const Ref<Animator>& piece : pieces)
        if (piece) piece->SetInteger("Target", tier + 1);
}

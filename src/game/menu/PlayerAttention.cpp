/*
 * Judges whether the player is free from two sources: the scene's services, asked anew each time,
 * and the tokens that others hold. The lists keep weak pointers only, so a token counts until its
 * last holder drops it, and nobody has to report the end.
 */
#include "PlayerAttention.h"

#include "game/framework/Refs.h"
#include "game/framework/collection/CollectionManager.h"
#include "game/framework/popups/PopupManager.h"
#include "game/framework/scenes/TransitionService.h"
#include "game/framework/themes/ThemeManager.h"

PlayerAttention::Token PlayerAttention::Take(std::string what) {
    // Expired entries are removed only here; IsFree and Holders skip over them.
    std::erase_if(tokens, [](auto& token) { return token.expired(); });
    auto token = std::make_shared<const std::string>(std::move(what));
    tokens.push_back(token);
    return token;
}

void PlayerAttention::TakeWhile(bool isBusy, Token& token, const char* what) {
    // Acts on a change alone: busy without a token takes one, idle with a token drops it. Calls in
    // each frame therefore pile up nothing.
    if (isBusy != bool(token)) token = isBusy ? Take(what) : nullptr;
}

PlayerAttention::Token PlayerAttention::Await() {
    // Those who wait at the same time share one token. It is not among `tokens`, so IsFree takes
    // no notice of it.
    Token token = awaiting.lock();
    if (!token) awaiting = token = std::make_shared<const std::string>("an announcement");
    return token;
}

// What the rooms below this one do.
static std::vector<std::string> BusyWithScene() {
    const CurrentSceneRefs& scene = CurrentScene();
    std::vector<std::string> what;
    if (Project().TransitionService && Project().TransitionService->IsTransitioning()) what.push_back("a new scene");
    if (scene.PopupManager && scene.PopupManager->HasPopupQueued()) what.push_back("a popup");
    if (scene.CollectionManager && !scene.CollectionManager->IsIdle()) what.push_back("rewards that fly");
    if (Project().ThemeManager && Project().ThemeManager->IsCurtainMoving()) what.push_back("a curtain");
    return what;
}

bool PlayerAttention::IsFree(const Token& own) const {
    return BusyWithScene().empty() && std::ranges::all_of(tokens, [&](auto& each) {
               const Token token = each.lock();
               // A null `own` excuses no live token.
               return !token || token == own;
           });
}

std::string PlayerAttention::Holders() const {
    std::vector<std::string> what = BusyWithScene();
    for (auto& each : tokens)
        if (const Token token = each.lock()) what.push_back(*token);
    return fmt::format("{}", fmt::join(what, ", "));
}

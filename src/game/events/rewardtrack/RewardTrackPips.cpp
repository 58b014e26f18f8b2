/*
 * Keeps the medallion's amount and next reward in step with the event's shown fill. Created finds
 * the event through the parent medallion and hooks up the clips that fade the medallion with the
 * player's HUD; Update then polls the event and redraws on a change.
 */
#include "RewardTrackPips.h"

#include "game/events/home/EventMedallion.h"
#include "game/framework/widgets/GoalBar.h"
#include "game/framework/widgets/RewardView.h"
#include "game/menu/HomeServices.h"
#include "game/menu/IHomeScreenContext.h"

void RewardTrackPips::Created() {
    if (auto medallion = Object().GetInParents<EventMedallion>()) event = medallion->Shown().As<RewardTrackEvent>();
    if (Ref<IHomeScreenContext> home = HomeServices::Current().screen) {
        home->OnPlayerHudAnimateOut.Add(this, [this] { PlayOnMedallion("FadeOut"); });
        home->OnPlayerHudAnimateIn.Add(this, [this] { PlayOnMedallion("FadeIn"); });
    }
    // Draws at once instead of waiting for the next update.
    Update(0);
}

void RewardTrackPips::PlayOnMedallion(const char* clip) {
    if (auto medallion = Object().GetInParents<EventMedallion>()) medallion->Object().Get<Animator>()->Play(clip);
}

void RewardTrackPips::Update(float) {
    if (!event) return;
    const TierFill fill = event->ShownFill();
    if (fill.tier == shown.tier && fill.from == shown.from) return;
    shown = fill;
    amount->Show(fill.from, fill.objective);
    const std::vector<RewardCredit>& credits = event->Tiers().Tier(fill.tier).Credits;
    // A tier without credits hides the view; of several credits the first is shown.
    nextReward->Object().SetActive(!credits.empty());
    if (!credits.empty()) nextReward->Show(credits.front().currency, credits.front().quantity);
}

void RewardTrackPips::Describe(Fields& fields) {
    fields("amount", amount).Required();
    fields("nextReward", nextReward).Required();
}

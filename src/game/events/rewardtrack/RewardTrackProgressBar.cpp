/*
 * Shows a bar beside a medallion and fills it from the count already shown up to the count
 * collected. RunBeside loads the bar, starts Run on it and removes it at the end; Run takes the
 * fills in order, each through Show, AnimateProgress and, for a completed tier, HighlightReward.
 * Show also works alone, for a bar that stands still.
 */
#include "RewardTrackProgressBar.h"

#include "RewardTrackEvent.h"
#include "engine/Engine.h"
#include "game/events/home/EventMedallion.h"
#include "game/events/popups/EventPopup.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/utilities/CoroutineUtils.h"
#include "game/framework/widgets/RewardView.h"

static constexpr auto highlight = "Highlight";
static constexpr int unhurriedTiers = 3;  // more of them take no longer together

Routine RewardTrackProgressBar::RunBeside(Ref<EventMedallion> medallion, Ref<RewardTrackEvent> event) {
    if (!medallion || !medallion->IsActive()) co_return;
    Ref<SceneObject> place = LoadScreen<SceneObject>(path, &medallion->Object());
    EventSkin::Dress(*place, *event);
    auto bar = place->GetInChildren<RewardTrackProgressBar>();
    const auto fills = event->Tiers().FillsBetween(event->CollectedAndShown(), event->Collected());
    const Routine running = bar->StartRoutine(bar->Run(event->Tiers(), fills));  // it ends if the medallion goes
    co_await Until([running] { return running.IsEnded(); });
    // The medallion can go during a wait and take the bar with it, so place is tested after each
    // one.
    if (!place) co_return;
    place->Get<Animator>()->Play("Leave");
    co_await Seconds(0.2);
    if (place) place->Destroy();
}

Routine RewardTrackProgressBar::Run(EventTiers tiers, std::vector<TierFill> fills) {
    // Three fills or fewer keep pace 1; six give 6 / 3 = 2, which halves the fill times and
    // doubles the animator's speed.
    pace = std::max(1.0f, float(fills.size()) / float(unhurriedTiers));
    rewardAnimator->speed = pace;
    // Needs at least one fill, since front() is read before the loop.
    Show(tiers, fills.front());
    co_await Seconds(0.15);
    for (const TierFill& fill : fills) {
        Show(tiers, fill);
        co_await AnimateProgress(fill);
    }
    co_await Seconds(0.25);
}

void RewardTrackProgressBar::Show(const EventTiers& tiers, const TierFill& fill) {
    const auto& credits = tiers.Tier(fill.tier).Credits;
    rewardPreview->Object().SetActive(!credits.empty());
    if (!credits.empty()) rewardPreview->Show(credits.front().currency, credits.front().quantity);
    SetProgressBar(float(fill.from), fill.objective);
}

void RewardTrackProgressBar::SetProgressBar(float collected, int objective) {
    using LocalisationUtils::GetLocalisedDouble;
    fillImage->fill = collected / float(objective);
    // Rounded down, so 7.6 of 10 reads as 7 while the bar itself stands at 0.76.
    progressText->text = GetLocalisedDouble(std::floor(collected)) + "/" + GetLocalisedDouble(objective);
    // Measured from the middle of the bar: at 0.75 of a bar 200 wide the sparks sit at 50.
    sparks->x = (fillImage->fill - 0.5f) * fillImage->Object().Size().x;
}

Routine RewardTrackProgressBar::AnimateProgress(TierFill fill) {
    // A fill that adds nothing gets no sound, sparks or highlight.
    if (fill.to == fill.from) co_return;
    sparks->SetActive(true);
    Engine::Current().sounds.Play(fillSound);
    // Half a tier at speed 0.33 and pace 1 takes 0.5 / 0.33, about 1.5 seconds.
    const float seconds = float(fill.to - fill.from) / float(fill.objective) / (fillSpeed * pace);
    co_await CoroutineUtils::NormalisedTimeFunction(seconds, [=, this](float part) {
        SetProgressBar(std::lerp(float(fill.from), float(fill.to), part), fill.objective);
    });
    sparks->SetActive(false);
    if (fill.Completes()) co_await HighlightReward();
}

Routine RewardTrackProgressBar::HighlightReward() {
    rewardAnimator->Play(highlight);
    co_await Until([this] { return !rewardAnimator->IsPlaying(highlight); });
}

void RewardTrackProgressBar::Describe(Fields& fields) {
    fields("fillSpeed", fillSpeed);
    fields("fillSound", fillSound);
    fields("fillImage", fillImage).Required();
    fields("sparks", sparks).Required();
    fields("progressText", progressText).Required();
    fields("rewardPreview", rewardPreview).Required();
    fields("rewardAnimator", rewardAnimator).Required();
}

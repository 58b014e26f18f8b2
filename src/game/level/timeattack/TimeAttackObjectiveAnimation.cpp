/*
 * Runs the dish as one looping routine: Cook slides a plate in, AddLayers fills it, and the full
 * plate is served unless it is the last. The owner raises Target and sets Complete at any time;
 * the routine polls them between its clips.
 */
#include "TimeAttackObjectiveAnimation.h"

#include "engine/Engine.h"

static void PlaySound(const std::string& event) { Engine::Current().sounds.Play(event); }

Routine TimeAttackObjectiveAnimation::Cook() {
    while (true) {
        PlaySound("gameplay/dishBuilding_plate_in");
        co_await Play("Begin");
        OnSlideEnd.Raise();
        while (State < layersOfDish) co_await AddLayers();
        co_await Play("Ready");
        if (Complete && Target <= layersOfDish) co_return;
        PlaySound("gameplay/dishBuilding_plate_out");
        co_await Play("Serve");
        for (auto& layer : layers) layer->SetActive(false);
        // Subtracting keeps the surplus: with Target 7, the next plate starts with 2 layers owed.
        Target = std::max(0, Target - layersOfDish);
        State = 0;
    }
}

// All that were earned meanwhile come as one run.
Routine TimeAttackObjectiveAnimation::AddLayers() {
    co_await Until([this] { return Target > State; });
    // Fixed for the whole run to match the sound, as in trans00to03; layers earned during it wait
    // for the next run.
    int last = std::min(Target, layersOfDish);
    PlaySound(fmt::format("gameplay/dishBuilding_trans{:02}to{:02}", State, last));
    while (State < last) {
        if (auto index = std::size_t(State++); index < layers.size()) layers[index]->SetActive(true);
        co_await Seconds(layerInterval / Haste());
    }
}

Routine TimeAttackObjectiveAnimation::Play(std::string clip) {
    Animator->speed = Haste();
    Animator->Play(clip);
    co_await Until([this, clip] { return !Animator->IsPlaying(clip); });
}

// Adds half the normal speed for each further dish owed, up to triple: Target 5 gives 1, 6 gives
// 1.5, 21 gives 3.
float TimeAttackObjectiveAnimation::Haste() const {
    int dishesWaiting = std::max(Target - 1, 0) / layersOfDish;
    return std::min(1 + 0.5f * float(dishesWaiting), 3.0f);
}

void TimeAttackObjectiveAnimation::PlayFireworks() {
    PlaySound("gameplay/dishBuilding_ceremony");
    Animator->Play("Fireworks");
}

void TimeAttackObjectiveAnimation::Describe(Fields& fields) {
    AnimatedGameComponent::Describe(fields);
    fields("layers", layers).Required();
    fields("layerInterval", layerInterval);
}

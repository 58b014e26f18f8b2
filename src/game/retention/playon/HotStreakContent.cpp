#include "HotStreakContent.h"

#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/events/hotstreak/HotStreakEvent.h"
#include "game/events/hotstreak/HotStreakOven.h"

// Its clips 1 to 5 are the tiers.  The event's packs may have gone.
Ref<Animator> HotStreakContent::PutIn(SceneObject& root, const std::string& path) const {
    if (!Engine::Current().resources.Find(path, ".xml")) return {};
    Ref<Animator> piece = LoadObject(path, &root)->Get<Animator>();
    piece->SetInteger("Target", tier + 1);
    piece->Play(std::to_string(tier + 1));
    return piece;
}

void HotStreakContent::Setup(const HotStreakEvent& event) {
    tier = event.Tier();
    const std::string folder = "Events/HotStreak/";
    pieces = {PutIn(*ovenRoot, folder + event.Name("ovenBackgroundFileNameRel") + "/OvenBackground"),
              PutIn(*towerRoot, folder + event.Name("towerFileNameRel") + "/Tower")};
    if (auto oven = ovenRoot->GetInChildren<HotStreakOven>()) oven->SetupMultiplierTexts(event.Multipliers());
}

void HotStreakContent::Fall() {
    for (const Ref<Animator>& piece : pieces)
        if (piece) piece->SetInteger("Target", 1);
    Engine::Current().sounds.Play("ui/hotStreak_collapse");
}

void HotStreakContent::Describe(Fields& fields) {
    fields("ovenRoot", ovenRoot).Required();
    fields("towerRoot", towerRoot).Required();
    fields.Operation("Fall", &HotStreakContent::Fall).Required();
}

#pragma once
#include "GiveawayProgressionEvent.h"

// What a prize draw's pack lays over its medallion: that one may enter, or that it is still locked.
class GiveawayMedallion : public Component {
public:
    static constexpr auto pathFormat = "Events/GiveawayProgression/{}/GiveawayProgressionMedallion";
    void PlayActiveStateAnimation() { objectiveSparkles->SetActive(true); }
    void Created() override;
    void Update(float) override;
    void Describe(Fields& fields) override;

private:
    Ref<GiveawayProgressionEvent> event;
    Ref<SceneObject> promoteFace, activeFace, objectiveSparkles;
};

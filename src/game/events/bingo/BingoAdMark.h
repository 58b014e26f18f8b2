/*
 * Looks up the bingo event of the medallion above it once, when it is created, then asks that
 * event on each update whether the mark should show; on a medallion of another type it stays
 * hidden.
 */
#pragma once
#include "BingoEvent.h"
#include "game/events/home/EventMedallion.h"

// On the medallion of a bingo: an advert would bring tickets now.
class BingoAdMark : public Component {
public:
    static constexpr auto path = "Prefabs/UI/Events/BingoAdMark";
    void Created() override {
        if (auto medallion = Object().GetInParents<EventMedallion>()) event = medallion->Shown().As<BingoEvent>();
    }
    void Update(float) override { videoAvailableObj->SetActive(event && event->IsEarning() && event->CanWatchAd()); }
    void Describe(Fields& fields) override { fields("videoAvailableObj", videoAvailableObj).Required(); }

private:
    Ref<BingoEvent> event;
    Ref<SceneObject> videoAvailableObj;
};

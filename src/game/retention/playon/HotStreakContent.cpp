/*
 * Sets the tower back to 0 with the sound of its collapse, through an operation named "Fall".
 */
#include "HotStreakContent.h"

#include "engine/Engine.h"

void HotStreakContent::Fall() {
    tower.MoveTo(0);
    Engine::Current().sounds.Play("ui/hotStreak_collapse");
}

void HotStreakContent::Describe(Fields& fields) {
    fields("ovenRoot", ovenRoot).Required();
    fields("towerRoot", towerRoot).Required();
    fields.Operation("Fall", &HotStreakContent::Fall).Required();
}

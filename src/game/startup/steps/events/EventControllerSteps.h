#pragma once
#include "game/framework/application/UpdateController.h"
#include "game/hub/MetaGameHandler.h"
#include "game/progression/EventController.h"
#include "game/startup/routine/Startup.h"

// Makes one of the hub's own events, and keeps it up to date.  Called in its row "Add...EventController".
template<class Controller, class... Args> Controller& AddEventController(Startup& startup, const Args&... args) {
    auto& controller = startup.Make<Controller>(startup.Get<EventController::Surroundings>(), args...);
    startup.Get<MetaGameHandler>().Add(controller);
    Project().UpdateController->RegisterCallback<EventController>(&controller, &EventController::OnFrame);
    return controller;
}

#pragma once
#include "game/framework/scenes/OpeningSequenceSettings.h"

class HomeScreen;
class TabMenuScreen;

// The first look at the player's own kitchen.  Behind curtains it takes the place of the first backdrop; then the view
// travels along it, and one thing after another falls apart while the mascot despairs.
class OpeningTour {
public:
    OpeningTour(HomeScreen& page, TabMenuScreen& pager, const OpeningSequenceSettings::Durations& time)
        : page(page),
          pager(pager),
          time(time) {}
    Routine Run(std::string curtainsSound);  // whatever goes wrong on the way, home is home again afterwards

private:
    Routine CloseCurtains(std::string sound);
    Routine EnterKitchen();
    Routine Travel();
    Routine LeaveKitchen();
    Routine PanTo(int page, float seconds, bool isPanning, float blur);
    void SetBlur(float size) const;
    static void MoveMascot(const char* animation, bool loops);
    Routine Break(std::string clip, float seconds);

    HomeScreen& page;
    TabMenuScreen& pager;
    const OpeningSequenceSettings::Durations time;
};

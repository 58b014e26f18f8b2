/*
 * Declares the makers of the subjects, which keep their arguments by reference and must not
 * outlive them.
 */
#pragma once
#include "PlayOnMessages.h"

class EventService;
class WinStreakEventController;

// What the last offers speak of.
namespace PlayOnSubjects {
PlayOnMessages::Subject WinStreak(const WinStreakEventController& streak);
PlayOnMessages::Subject HotStreak(const EventService& events);
PlayOnMessages::Subject RewardTrack(const EventService& events);
}

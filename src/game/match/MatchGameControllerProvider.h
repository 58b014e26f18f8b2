#pragma once

class MatchGameController;

// The controller of the level that is being played, for those that live longer than a level.
class MatchGameControllerProvider : public Tracked {
public:
    Event<MatchGameController*> OnMatchGameControllerChanged;  // null: the level is left

    MatchGameController* Current() const { return current; }
    void SetCurrent(MatchGameController* controller) {
        current = controller;
        OnMatchGameControllerChanged.Raise(controller);
    }

private:
    MatchGameController* current = nullptr;
};

#pragma once
#include "GridView.h"

class GridDirector;

// Starts what was registered whenever nothing has happened on the board for a while: nothing plays, and no tap was
// taken.  So far nothing is registered.
class BoardIdleAnimationService {
public:
    struct Settings {                                            // "boardIdleSettings" of the match settings
        float initialDelayToIdle = 3, delayToIdleAnimation = 8;  // on a new board, and then between them
        void Describe(Fields& fields) {
            fields("initialDelayToIdle", initialDelayToIdle);
            fields("delayToIdleAnimation", delayToIdleAnimation);
        }
    };
    using IdleAnimationBuilder = std::function<Routine()>;  // which ends with the board

    explicit BoardIdleAnimationService(const Settings& settings) : settings(settings) {}

    int AddIdleAnimationBuilder(IdleAnimationBuilder builder);
    bool RemoveIdleAnimationBuilder(int id) { return builders.erase(id) > 0; }

    void OnNewGrid(GridView& view) {
        gridView = &view;
        timer = settings.delayToIdleAnimation - settings.initialDelayToIdle;
    }
    void OnInputSucceeded() { timer = 0; }
    void Update(const GridDirector& director, float seconds);  // every frame

private:
    const Settings settings;
    std::map<int, IdleAnimationBuilder> builders;
    int lastId = 0;
    Ref<GridView> gridView;
    float timer = 0;
};

#pragma once
#include "ResolutionRecords.h"
#include "base/RandomNumberProvider.h"
#include "game/board/model/GridEntityModel.h"
#include "game/board/objectives/GameObjectives.h"

// One step of a move: the board as it stood, and the records of what then happened to it.  The next stage is this board
// with these records applied.  Closed stages no longer change, so any thread may read them.
class GridResolutionStage {
public:
    GridResolutionStage(const GridEntityModel& model, const GameObjectiveModel& objectives,
                        const GameObjectiveModel& transitionObjectives, const RandomNumberProvider& random)
        : model(model),
          objectives(objectives),
          transitionObjectives(transitionObjectives),
          random(random) {}
    explicit GridResolutionStage(const GridResolutionStage& other)  // without the records
        : GridResolutionStage(other.model, other.objectives, other.transitionObjectives, other.random) {}

    GridEntityModel model;
    GameObjectiveModel objectives, transitionObjectives;
    RandomNumberProvider random;  // all that the rules draw comes from it, so a move can be repeated

    bool AttemptedPlayerInput = false, SuccessfulPlayerInput = false;
    bool MustSyncAllRemovedEntities = false;  // playback takes all removals together
    bool IsShuffleStage = false;
    std::vector<GridIndex> LeapTargets;

    template<class T> Filed<T>& AddResolutionAction(T record, std::optional<int> score = {}) {
        auto filed = std::make_unique<Filed<T>>(std::move(record), score);
        auto& result = *filed;
        File(std::move(filed));
        return result;
    }

    std::span<const std::unique_ptr<ResolutionAction>> ChronologicalActions() const { return chronological; }

    // The records of one kind, as they were filed.  Those that are added while one walks over them are not met.
    template<class T, class Item = Filed<T>> struct List {
        struct Iterator {
            using value_type = Item;
            using difference_type = std::ptrdiff_t;
            const std::vector<ResolutionAction*>* list;
            std::size_t place;
            Item& operator*() const { return static_cast<Item&>(*(*list)[place]); }
            bool operator==(const Iterator& other) const { return place == other.place; }
            Iterator& operator++() {
                ++place;
                return *this;
            }
            Iterator operator++(int) { return {list, place++}; }
        };
        const std::vector<ResolutionAction*>& list;
        Iterator begin() const { return {&list, 0}; }
        Iterator end() const { return {&list, list.size()}; }
        std::size_t size() const { return list.size(); }
        bool empty() const { return list.empty(); }
        Item& operator[](std::size_t place) const { return static_cast<Item&>(*list[place]); }
        Item& back() const { return (*this)[size() - 1]; }
    };
    template<class T> List<T> All() { return {byType[int(T::ActionType)]}; }
    template<class T> List<T, const Filed<T>> All() const { return {byType[int(T::ActionType)]}; }

    bool AnyEntitiesChanged() const;
    bool WillEntityBeRemoved(NumericID entity) const;

private:
    void File(std::unique_ptr<ResolutionAction> action);
    void NoteMovement(const EntityMovementData& movement);

    std::vector<std::unique_ptr<ResolutionAction>> chronological;
    std::vector<ResolutionAction*> byType[int(ResolutionActionType::ClaimedEventObjective) + 1];
};

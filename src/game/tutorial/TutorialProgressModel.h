/*
 * Keeps the state of tutorials in the save data, one entry per identifier, and merges it with that
 * of another save. An identifier without an entry has not been completed.
 */
#pragma once
#include "game/save/BaseSaveDataModel.h"
#include "game/save/document/SaveJson.h"
#include "game/save/models/MergeRules.h"

// The order matters: Merge takes the larger state, so Complete has to come after Incomplete.
ENUM(TutorialState, Incomplete, Complete);

struct TutorialStateModel {
    std::string Identifier;
    TutorialState State = TutorialState::Incomplete;
    Json UnknownDataFields = {};

    void Describe(Fields& fields) {
        fields("Identifier", Identifier).NullWhenEmpty();
        fields("State", State);
    }
    void Merge(const TutorialStateModel& other) {
        // Progress cannot be lost here: Complete merged with Incomplete gives Complete, whichever
        // side has it.
        TakeLarger(State, other.State);
        MergeUnknownFields(UnknownDataFields, other.UnknownDataFields);
    }
};

// Which tutorials the player has been through.  One that is complete on any device is complete on all.
struct TutorialProgressModel : SaveDataModel<TutorialProgressModel> {
    std::vector<TutorialStateModel> Tutorials;

    // An entry is valid until the next one is created.
    TutorialStateModel* TryGet(const std::string& identifier) {
        auto found = std::ranges::find(Tutorials, identifier, &TutorialStateModel::Identifier);
        return found == Tutorials.end() ? nullptr : &*found;
    }
    TutorialStateModel& GetOrCreate(const std::string& identifier) {
        TutorialStateModel* found = TryGet(identifier);
        // A new entry gets the identifier alone and takes its other members from their defaults,
        // so it starts as Incomplete.
        return found ? *found : Tutorials.emplace_back(identifier);
    }

    void Describe(Fields& fields) override { fields("Tutorials", Tutorials); }

    MergeResult Merge(const TutorialProgressModel& other) {
        MergeById(Tutorials, other.Tutorials, &TutorialStateModel::Identifier);
        return MergeResult::WithMerge();
    }

    void Reset() override { Tutorials.clear(); }
};

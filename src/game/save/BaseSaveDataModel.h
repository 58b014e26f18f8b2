#pragma once
#include "MergeResult.h"
#include "base/Base.h"

// One part of what the game remembers about the player.  A model is a plain value: a copy shares nothing with it that
// can change, so a worker may write the copy while the game goes on.  Models derive from SaveDataModel, below.
class BaseSaveDataModel : public Described {
public:
    virtual void Reset() = 0;

    // True if a merge keeps one copy's values and drops the other's.  What a feature sets up on a device without a save
    // would then beat the player's progress on the server, so on such a device the server's copy is taken whole.
    virtual bool MergeDropsOneCopy() const { return false; }

    // ---- Only for models whose stored record differs from the model ----
    virtual void BeforeReading() {}  // of a new model: sets the defaults of members that a record may lack
    virtual void AfterReading() {}
    virtual void BeforeWriting() {}  // of the copy that is written, on the main thread

    // A model that was not read from a save is untouched for as long as it has the values that it was registered with.
    // It then holds nothing of the player's, and gives way to whatever is stored under its name.
    void RememberStartValues();
    bool IsUntouched() const;
    bool IsFromSave() const { return !startValues; }

    // ---- SaveDataModel implements these ----
    virtual const std::type_info& Type() const = 0;
    virtual std::unique_ptr<BaseSaveDataModel> Clone() const = 0;
    virtual std::unique_ptr<BaseSaveDataModel> CloneAsTracked() const = 0;  // a Ref to it empties when it is destroyed
    virtual MergeResult MergeWith(const BaseSaveDataModel& other) = 0;      // of the same type

protected:
    // The table of models gives the version, and it is written first.  A record that has it elsewhere calls this there.
    void DescribeVersion(Fields& fields) { fields("Version", storedVersion); }

private:
    int storedVersion = 0;
    std::shared_ptr<const Json> startValues;
};

// The base of a model, which adds its members, `Describe` for the stored ones in their stored order, `Reset`, and
// `MergeResult Merge(const Model& other)`, which folds the server's copy into this one.  See models/FTUEModel.h.
template<class Model> class SaveDataModel : public BaseSaveDataModel {
public:
    const std::type_info& Type() const final { return typeid(Model); }
    std::unique_ptr<BaseSaveDataModel> Clone() const final { return std::make_unique<Model>(Self()); }
    std::unique_ptr<BaseSaveDataModel> CloneAsTracked() const final {
        struct TrackedModel : Model, Tracked {
            explicit TrackedModel(const Model& model) : Model(model) {}
        };
        return std::make_unique<TrackedModel>(Self());
    }
    MergeResult MergeWith(const BaseSaveDataModel& other) final {
        return static_cast<Model&>(*this).Merge(dynamic_cast<const Model&>(other));
    }

private:
    const Model& Self() const { return static_cast<const Model&>(*this); }
};

#pragma once
// How specials and tools leave the board: not by a clip, but by showing what they do.  Each way is a record of a view;
// every removal works on a copy of it.  A new one is a class in a file of effects/ and its row at the end of that file:
//     struct Fizzle : RemoveEffect<Fizzle> {
//         ClipRef activationClip;
//         void Describe(Fields& fields) override { fields("activationClip", activationClip); }
//         void Setup() override { caller->Duration = activationClip.Length(); }
//         void StartAction() override { Activate(activationClip); }
//     };
#include "game/playback/grid/GridView.h"
#include "game/playback/templates/ViewRecords.h"
#include "game/playback/timing/PlaybackBuilder.h"

struct OnRemoveActionSetupArgs {
    IGridViewAction& caller;
    const GridResolutionStage& stage;
    GridView& gridView;
    GridEntityView& view;
};

class IOnRemoveAction : public BaseTokenPlaybackInformation {
public:
    static const IOnRemoveAction* Of(const GridEntityView* view);  // null: it goes by its clip
    virtual std::unique_ptr<IOnRemoveAction> Copy() const = 0;
    void Setup(const OnRemoveActionSetupArgs& args);

    virtual void Setup() {}  // here it learns how long it takes
    virtual void CalculateViewTimings(const MappedTimeModel& timeModel);
    virtual void ApplyViewTimings(MappedTimeModel&) {}  // it knows its start now, and may still become longer
    virtual void StartAction() {}
    virtual void OnUpdate(float /*elapsed*/) {}
    virtual void Finish() { RemoveView(); }

    virtual bool ShouldUseInsteadOfDefaultRemoveEntity() const { return true; }
    // Before the wave of its damage spreads over so many cells: an effect may delay or hurry it.
    virtual void OnStaggerDataAboutToBeUsed(StaggerDataInformation&, std::size_t /*affectedCells*/) const {}

protected:
    // What it does not wait for on its cells.
    virtual GridViewActionTypes IgnoredTypes() const {
        using enum GridViewActionType;
        return {FallWithGravity, GravitySyncNullAction, SpawnBubbleToken};
    }
    // For effects that ignore less than that.
    static constexpr GridViewActionTypes waitsForFalls = {GridViewActionType::SpawnBubbleToken};
    static constexpr GridViewActionTypes waitsForBubbles = {GridViewActionType::FallWithGravity,
                                                            GridViewActionType::GravitySyncNullAction};

    void Activate(const ClipRef& clip, const std::string& sfxEvent = "");  // above all cells
    void Emit(const EffectRef& effect) const;                              // from where its view stands
    void RemoveView();

    IGridViewAction* caller = nullptr;  // has its start and length
    const GridResolutionStage* stage = nullptr;
    GridView* gridView = nullptr;
    Ref<GridEntityView> view;
};

template<class T> class RemoveEffect : public IOnRemoveAction {
    std::unique_ptr<IOnRemoveAction> Copy() const override { return std::make_unique<T>(static_cast<const T&>(*this)); }
};

class PlayOnRemoveAction : public IGridViewAction {
public:
    PlayOnRemoveAction(StagePlayback& stage, const GridEntity& entity, GridEntityView& view,
                       const IOnRemoveAction& effect);
    bool ShouldUseInsteadOfDefaultRemoveEntity() const { return effect->ShouldUseInsteadOfDefaultRemoveEntity(); }

    void CalculateViewTimings(const MappedTimeModel& timeModel) override { effect->CalculateViewTimings(timeModel); }
    void ApplyViewTimings(MappedTimeModel& timeModel) override;
    void Start() override { effect->StartAction(); }
    void Update(float elapsed) override { effect->OnUpdate(elapsed); }
    void Finish() override { effect->Finish(); }

private:
    const std::unique_ptr<IOnRemoveAction> effect;
    Ref<GridEntityView> view;
};

class RemoveEffectTypes {
public:
    template<class T> void Add(const std::string& name) {
        make[name] = []() -> std::shared_ptr<BaseTokenPlaybackInformation> { return std::make_shared<T>(); };
    }
    std::map<std::string, std::shared_ptr<BaseTokenPlaybackInformation> (*)()> make;
};
std::shared_ptr<BaseTokenPlaybackInformation> MakeRemoveEffect(const std::string& className);  // null: there is none

// Null where the entity goes like any other.
IGridViewAction* TryAddRemoveEffect(StagePlayback& stage, const GridEntity& entity, int syncKey);

// Tokens slide together and become one.
#include "engine/Engine.h"
#include "game/playback/templates/ViewRecords.h"
#include "game/playback/timing/PlaybackBuilder.h"

namespace {
// Update slides each member towards the place of the first entity. If there are main entities and
// the resulting token has a combining record, Merge then swaps the members for one new view that
// plays the combining clip; otherwise the slide is all there is. Finish clears away both the
// members and that view.
class CombineTokens : public IGridViewAction {
public:
    CombineTokens(StagePlayback& stage, const EntityCombineData& combined)
        : IGridViewAction(GridViewActionType::CombineTokens, combined.entities.at(0)),
          gridView(stage.gridView),
          sound(combined.audioEventName),
          mainEntities(combined.mainCombinedEntities) {
        // The first entity sets the goal of the slide, so the list must not be empty: at(0) above
        // throws if it is.
        target = GridView::CalculatePositionForEntity(Entity, stage.stage.model);
        for (const GridEntity& entity : combined.entities) {
            cells.insert(cells.end(), entity.GridIndices.begin(), entity.GridIndices.end());
            auto* view = gridView.GetGridEntityView(entity);
            auto* info = view ? view->Record<CombineAnimationInformation>() : nullptr;
            members.push_back({entity, view, info, GridView::CalculatePositionForEntity(entity, stage.stage.model)});
            // The slowest member sets the travel time, whether by its slide or its clip: slides of
            // 0.3 and 0.2 with a clip of 0.4 give 0.4. A member without a record adds nothing.
            if (info) travelTime = std::max({travelTime, info->Duration, info->CombineAnimationClip.Length()});
        }
        Duration = travelTime;
        if (mainEntities.empty()) return;
        mergeLook = gridView.LookOf(combined.combinedTokenTemplateID.ToText());
        merge = mergeLook ? mergeLook->Get<TokenAnimSpecialsCombiningInfo>() : nullptr;
        // The combining clip follows the slide, so the lengths add up: 0.4 of travel and 0.6 of
        // clip make 1.0.
        if (merge) Duration += merge->combiningAnim.Length();
    }
    void CalculateViewTimings(const MappedTimeModel& timeModel) override {
        // The wave that the tap sends through the group does not hold it up.
        StartTime = timeModel.GetSynchronizedTime(cells, {::GridViewActionType::NullViewAction});
    }
    void ApplyViewTimings(MappedTimeModel& timeModel) override {
        timeModel.SetTimeAtGridIndices(cells, StartTime, Duration, *this);
    }
    void Start() override {
        if (!sound.empty()) Engine::Current().sounds.Play(sound);
        for (Member& member : members) {
            if (!member.view) continue;
            member.view->ClaimMovement(PlaybackCounter);
            gridView.RaiseView(*member.view);
            if (member.info) member.view->PlayAnimationClip(member.info->CombineAnimationClip);
        }
        // Runs after all views have been raised, or raising the others would undo this order.
        // Going backwards places the first main member last.
        for (Member& member : std::views::reverse(members))
            if (member.view && IsMain(member.entity)) member.view->Object().SetSiblingIndex(1 << 20);
    }
    void Update(float elapsed) override {
        // From here on the members are no longer moved, and what is left of Duration belongs to
        // the combining clip.
        if (merge && elapsed >= travelTime) return Merge();
        for (Member& member : members) {
            if (!member.view || !member.view->IsMovedBy(PlaybackCounter)) continue;
            // A member whose own clip is shorter than the travel time disappears when the clip
            // ends and does not wait visibly for the others.
            if (member.info && member.info->CombineAnimationClip
                && elapsed > member.info->CombineAnimationClip.Length())
                member.view->SetVisible(false);
            float duration = member.info ? member.info->Duration : 0;
            // Without a record or with a duration of 0 the member stands at the target from the
            // first Update on.
            float part = duration > 0 ? std::min(1.0f, elapsed / duration) : 1;
            if (member.info && member.info->MovementCurve) part = member.info->MovementCurve->At(part, 0);
            member.view->SetTokenLocalPosition(member.start + (target - member.start) * part);
        }
    }
    void Finish() override {
        // Also destroys the members that Merge or a finished clip has merely hidden.
        for (Member& member : members) gridView.DestroyGridEntityView(member.entity);
        if (mergeView) mergeView->Object().Destroy();
    }

private:
    struct Member {
        GridEntity entity;
        Ref<GridEntityView> view;
        const CombineAnimationInformation* info;
        Vec2 start;
    };
    // The others slide below these.
    bool IsMain(const GridEntity& entity) const {
        // With no main entities listed, the first entity takes that role.
        return mainEntities.empty() ? entity == Entity : Contains(mainEntities, entity);
    }
    static const std::string& WhirlingPictureOf(const GridEntityView& view) {
        auto* info = view.Record<CombineAnimationInformation>();
        return info && !info->BlurrySprite.empty() ? info->BlurrySprite : view.MainPicture();
    }
    // The specials leave their pictures to the view in which they become one.
    void Merge() {
        // Update calls this on every frame after the travel time, but the view may be made only
        // once.
        if (mergeView) return;
        mergeView = &gridView.CreateView(*mergeLook, target);
        gridView.RaiseView(*mergeView);
        // The pictures are paired by position, and the shorter list sets the limit: two main
        // entities and three merge objects fill the first two objects and leave the third as it
        // is.
        for (std::size_t i = 0; i < std::min(mainEntities.size(), merge->mergeObjects.size()); ++i)
            if (auto* view = gridView.GetGridEntityView(mainEntities[i]))
                mergeView->SetPicture(merge->mergeObjects[i], WhirlingPictureOf(*view));
        for (Member& member : members)
            if (member.view) member.view->SetVisible(false);
        mergeView->PlayAnimationClip(merge->combiningAnim);
    }
    GridView& gridView;
    const std::string sound;
    const std::vector<GridEntity> mainEntities;
    const EntityViewTemplate* mergeLook = nullptr;
    // Points into the record of mergeLook, so whenever this is set, mergeLook is set as well.
    const TokenAnimSpecialsCombiningInfo* merge = nullptr;  // null: they just slide together
    Ref<GridEntityView> mergeView;
    float travelTime = 0;
    std::vector<Member> members;
    std::vector<GridIndex> cells;
    Vec2 target;
};
}

void AddCombinationViews(RecordViews& views) {
    views.Add<EntityCombineData>([](StagePlayback& stage, auto& combined) {
        stage.Add<CombineTokens>(combined.SyncKey, combined);
        std::vector<GridIndex> cells;
        for (const GridEntity& entity : combined.entities)
            cells.insert(cells.end(), entity.GridIndices.begin(), entity.GridIndices.end());
        // All cells of the group are handed over as one set, so that gravity treats them together
        // and not entity by entity.
        stage.AddGravitySyncGroup(std::move(cells));
    });
}

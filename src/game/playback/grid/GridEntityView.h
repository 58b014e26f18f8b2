#pragma once
// One entity as the board shows it: its pictures, and the clips that move them in place.  Its object stands in the
// board's space, a cell being 1 wide, at the middle of the entity's first cell; view actions move it.
#include "engine/Pictures.h"
#include "game/playback/templates/EntityViewTable.h"
#include "game/playback/timing/GridViewAction.h"

class GridView;

class GridEntityView : public Component {
public:
    static constexpr float cellPixels = 112;  // of the art
    static constexpr int animationSlots = 9;  // clips that may play at once

    GridEntityView(GridView& gridView, const EntityViewTemplate& look);
    GridView& Board() const { return gridView; }

    const EntityViewTemplate& Look() const { return *look; }
    template<class T> const T* Record() const { return look->Get<T>(); }  // null: what needs it is switched off

    // ---- Place ----
    Vec2 GetTokenLocalPosition() const { return {Object().x, Object().y}; }
    void SetTokenLocalPosition(Vec2 position) { Object().x = position.x, Object().y = position.y; }
    static constexpr int orderInFront = 4;  // of the board and what darkens it; the interface has 10
    void SetSortingOrder(int order) { Object().order = order; }
    void SetRotation(float degrees) { Object().rotation = degrees; }
    void SetCells(const GridIndexList& cells);  // of a large entity, which is drawn over all of them
    Vec2 Cells() const { return cells; }        // across and up
    Vec2 Middle() const { return GetTokenLocalPosition() + middle; }
    bool isMirrored = false;
    Vec2 hinge = {-1, 0};  // the side to which it opens
    bool IsOpening() const { return pose.fold > 0; }
    std::vector<Ref<GridEntityView>> linkedViews;  // go where this one falls

    // A movement claims the view by its counter: the latest one moves it, and older ones no longer do.
    void ClaimMovement(int counter) { movementCounter = std::max(movementCounter, counter); }
    bool IsMovedBy(int counter) const { return movementCounter == counter; }
    bool IsMovedAfter(int counter) const { return movementCounter > counter; }
    // Likewise for a change of its looks.  False: one of that kind from a later stage was shown first.
    bool TryClaimChange(const IGridViewAction& change);

    // ---- Clips ----
    // Later ones prevail over earlier ones.  One that plays already begins anew, or with `unique` plays on.
    using Playable = int;  // one playing of a clip; 0: it was not begun
    Playable PlayAnimationClip(const ViewClip* clip, bool unique = false);
    void PlayIdleClip(const ViewClip* clip);  // unless it plays; out of step with others, if the view says so
    void RemovePlayable(Playable playable);   // but not the clip, if it was begun anew since
    void PlayAnimationClipExclusively(const ViewClip* clip);
    void RemoveAnimationClip(const ViewClip* clip);
    bool IsPlaying(const ViewClip* clip) const;
    void SetClipTime(const ViewClip* clip, float time, bool isPaused = true);
    float TimeLeftOf(const ViewClip* clip) const;

    // ---- Looks ----
    bool IsVisible = true;  // its pictures; SetVisible switches the whole object
    struct Heights {
        float from = 0, to = 0;
    };
    Heights hidden;  // between these heights of the board it is outside of it
    Vec2 pushed;     // aside, by a blast nearby
    void SetVisible(bool isVisible) { Object().SetActive(isVisible); }
    void SetPicture(const std::string& part, const std::string& picture);  // "": it is hidden
    void ResetPicture(const std::string& part);                            // as it was made
    void ShowPart(const std::string& part, bool isVisible);                // its own picture, or none
    void SetText(const std::string& part, std::string text);
    void MovePart(const std::string& part, float pixels);         // to the right, in the view's own space
    const std::string& PictureOf(const std::string& part) const;  // ""
    const std::string& MainPicture() const;
    std::string Shown() const;  // all pictures and numbers that are seen
    void AddPart(ViewPart part);
    void AddPartBehind(ViewPart part);  // behind all that it has
    void RemoveParts(const std::string& name);
    void Emit(const std::string& effect);  // as in the effects of a clip
    void StartShowGlow(float seconds);     // ignored while it glows or is inactive, and without TokenAnimationEvents

    void CopyLooksOf(const GridEntityView& other);  // and its place

    void AdvanceClips(float seconds);  // by the board, after all else has moved
    bool IsStill() const;              // until the next clip
    void Draw(Painter& painter, const Rect& rect) override;

private:
    struct Playing {
        const ViewClip* clip;
        Playable playable;
        float time = 0;
        bool isPaused = false;
        std::size_t effects = 0;  // that have begun
    };
    struct Part {
        const ViewPart* look;
        std::string pictureName;                 // "": hidden
        std::shared_ptr<const Picture> picture;  // found when it is first drawn
        std::string text;
        ViewPose pose;
        float moved = 0;
    };
    struct Glow {
        float duration, time = 0;
    };
    void Pose();
    void AdvanceGlow(float seconds);
    void DrawParts(Painter& painter);
    void SwingOpen(Painter& painter, const Transform& place) const;
    Vec2 SizeOf(const Part& part) const;

    GridView& gridView;
    const EntityViewTemplate* look;
    std::vector<Part> parts;
    std::vector<std::shared_ptr<const ViewPart>> ownParts;
    Vec2 cells = {1, 1}, middle;
    std::vector<Playing> playing;
    std::optional<Glow> glow;
    ViewPose pose;
    Playable lastPlayable = 0;
    int movementCounter = 0;
    std::map<GridViewActionType, int> changeCounters;
};

// A component of an entity's view.
class EntityViewComponent : public Component {
public:
    explicit EntityViewComponent(GridEntityView& view) : view(view) {}
    virtual void Setup(const GridEntity&, const GridEntityModel&) {}  // once the view has all of them

protected:
    GridEntityView& view;
};

// Settings of a component T that every view with them has:
//     struct T : EntityViewComponent { struct Settings : ViewComponentSettings<T> {...}; T(view, settings); };
template<class T> struct ViewComponentSettings : BaseTokenPlaybackInformation {
    void Attach(GridEntityView& view, const GridEntity&, const GridEntityModel&) const override {
        view.Object().Add(std::make_unique<T>(view, static_cast<const typename T::Settings&>(*this)));
    }
};

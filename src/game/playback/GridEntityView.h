#pragma once
// One entity as the board shows it: its pictures, and the clips that move them in place.  Its object stands in the
// board's space, a cell being 1 wide; view actions move it.
#include "EntityViewTable.h"
#include "engine/Pictures.h"

class GridView;

class GridEntityView : public Component {
public:
    static constexpr float cellPixels = 112;  // of the art
    static constexpr int animationSlots = 9;  // clips that may play at once

    GridEntityView(GridView& gridView, const EntityViewTemplate& look);

    const EntityViewTemplate& Look() const { return *look; }
    template<class T> const T* Record() const { return look->Get<T>(); }  // null: what needs it is switched off

    // ---- Place ----
    Vec2 GetTokenLocalPosition() const { return {Object().x, Object().y}; }
    void SetTokenLocalPosition(Vec2 position) { Object().x = position.x, Object().y = position.y; }
    void SetSortingOrder(int order) { Object().order = order; }  // above the interface too
    void SetRotation(float degrees) { Object().rotation = degrees; }
    std::vector<Ref<GridEntityView>> linkedViews;  // go where this one falls

    // A movement claims the view by its counter: the latest one moves it, and older ones no longer do.
    void ClaimMovement(int counter) { movementCounter = std::max(movementCounter, counter); }
    bool IsMovedBy(int counter) const { return movementCounter == counter; }

    // ---- Clips ----
    // Later ones prevail over earlier ones.  One that plays already begins anew, or with `unique` plays on.
    bool PlayAnimationClip(const ViewClip* clip, bool unique = false);
    void PlayAnimationClipExclusively(const ViewClip* clip);
    void RemoveAnimationClip(const ViewClip* clip);
    bool IsPlaying(const ViewClip* clip) const;
    void SetClipTime(const ViewClip* clip, float time, bool isPaused = true);

    // ---- Looks ----
    bool IsVisible = true;             // its pictures; SetVisible switches the whole object
    std::optional<float> hiddenAbove;  // this height of the board: it comes out from under the rim
    void SetVisible(bool isVisible) { Object().SetActive(isVisible); }
    void SetPicture(const std::string& part, const std::string& picture);  // "": it is hidden
    void Emit(const std::string& effect);                                  // particles, from where it stands

    void CopyLooksOf(const GridEntityView& other);  // and its place

    void AdvanceClips(float seconds);  // by the board, after all else has moved
    bool IsStill() const;              // until the next clip
    void Draw(Painter& painter, const Rect& rect) override;

private:
    struct Playing {
        const ViewClip* clip;
        float time = 0;
        bool isPaused = false;
        std::size_t effects = 0;  // that have begun
    };
    struct Part {
        const ViewPart* look;
        std::string pictureName;                 // "": hidden
        std::shared_ptr<const Picture> picture;  // found when it is first drawn
        ViewPose pose;
    };
    void Pose();
    void DrawParts(Painter& painter);

    GridView& gridView;
    const EntityViewTemplate* look;
    std::vector<Part> parts;
    std::vector<Playing> playing;
    ViewPose pose;
    int movementCounter = 0;
};

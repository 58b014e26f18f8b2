#pragma once
#include "engine/Widgets.h"

// Lets the row in the scroll view of its own object come to rest with an item at the left edge.  Arrows show on which
// side there is more, and lead there.
class CarouselHorizontalSnap : public Component {
public:
    void SnapTo(int index);  // or as far as there are items
    void StopCurrentSnap() { snap.Stop(); }
    bool IsDragged() const { return list->IsDragging(); }

    void Created() override;
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    float Gap() const;
    float Pitch() const;  // from one item to the next
    int Visible() const;
    int LastIndex() const;
    int Index() const;
    Routine Snap(float target);
    void ScrollBack() { SnapTo(Index() - Visible()); }
    void ScrollOn() { SnapTo(Index() + Visible()); }

    Ref<ScrollView> list;
    Ref<SceneObject> leftArrow, rightArrow;
    float maxVelocityToSnap = 20;  // in pixels a second
    bool canSnap = false;          // the player has let go
    Routine snap;
};

#pragma once
#include "Tab.h"

class ScrollView;

// A page with vertical lists.  A finger that scrolls one of them, or catches one that still glides, does not page until
// it is lifted; and while the pager moves, the lists hold still.
class ScrollableTab : public Tab {
public:
    bool LockTabMenuScrolling() const override { return isHeldByList; }
    void Started() override { FindScrollLists(); }
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

protected:
    void FindScrollLists();  // again, after adding one

private:
    bool IsMovingUnder(const ScrollView& list, Vec2 point) const;

    std::vector<Ref<ScrollView>> scrollRectsInChildren;
    std::set<const ScrollView*> gliding;  // at the end of the frame before: a touch stops a list at once
    float scrollVelocityThreshold = 0.2f;
    bool isHeldByList = false;
};

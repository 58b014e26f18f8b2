#pragma once
// Blockers of one kind that touch are joined.  A tap on one of them is a tap on all.
#include "game/playback/grid/GridView.h"

class TokenAnimLinkedEntitiesInfo : public EntityViewComponent {
public:
    struct Settings : ViewComponentSettings<TokenAnimLinkedEntitiesInfo> {
        // Parts of the view that reach over to a neighbour.  Of two, the one that came later shows its own.
        std::string coverLeft = "coverLeft", coverRight = "coverRight", coverUp = "coverUp", coverDown = "coverDown";
        void Describe(Fields& fields) override;
    };
    TokenAnimLinkedEntitiesInfo(GridEntityView& view, const Settings& settings)
        : EntityViewComponent(view),
          settings(settings) {}
    void Setup(const GridEntity& entity, const GridEntityModel& model) override;  // also anew, where it has moved to
    void Destroyed() override { LeaveNeighbours(); }

    const GridEntity& OriginalGridEntity() const { return m_gridEntity; }
    std::vector<TokenAnimLinkedEntitiesInfo*> GetAllLinkedEntities();  // and this one

private:
    struct Cover {
        Ref<TokenAnimLinkedEntitiesInfo> neighbour;
        std::string part;
    };
    void LeaveNeighbours();
    void OnLinkedTokenRemoved(const TokenAnimLinkedEntitiesInfo& removed);

    const Settings& settings;
    GridEntity m_gridEntity;
    std::vector<Ref<TokenAnimLinkedEntitiesInfo>> m_linkedEntities;
    std::vector<Cover> m_shownCovers;
};

/*
 * Links the views of touching entities of one template and shows the covers between them. Setup
 * first drops all old links, then looks around each of its cells and enters every link on both
 * sides. Leaving tells the neighbours, which drop their link and the cover that reached over to
 * this one.
 */
#include "TokenAnimLinkedEntitiesInfo.h"

void TokenAnimLinkedEntitiesInfo::Settings::Describe(Fields& fields) {
    fields("coverLeft", coverLeft);
    fields("coverRight", coverRight);
    fields("coverUp", coverUp);
    fields("coverDown", coverDown);
}

void TokenAnimLinkedEntitiesInfo::Setup(const GridEntity& entity, const GridEntityModel& model) {
    LeaveNeighbours();
    m_gridEntity = entity;
    const std::pair<CoordinateOffset, const std::string&> sides[] = {{{-1, 0}, settings.coverLeft},
                                                                     {{1, 0}, settings.coverRight},
                                                                     {{0, 1}, settings.coverUp},
                                                                     {{0, -1}, settings.coverDown}};
    for (GridIndex cell : entity.GridIndices)
        for (auto& [step, part] : sides) {
            auto* other = model.FindAt(cell + step, entity.GridEntityTemplateID);
            // The entity's own cells are passed over. A neighbour that has no view yet makes the
            // link itself when it is set up later, and so shows the cover.
            auto* neighbour = other && *other != entity ? view.Board().GetGridEntityView(*other) : nullptr;
            Ref linked = neighbour ? neighbour->Object().Get<TokenAnimLinkedEntitiesInfo>() : nullptr;
            // Larger entities can touch at several cells; the first contact alone makes the link
            // and picks the cover.
            if (!linked || Contains(m_linkedEntities, linked)) continue;
            m_linkedEntities.push_back(linked);
            linked->m_linkedEntities.push_back(this);
            m_shownCovers.push_back({linked, part});
            view.ShowPart(part, true);
        }
}

void TokenAnimLinkedEntitiesInfo::LeaveNeighbours() {
    // The neighbour may have been destroyed before this one, which leaves its Ref null.
    for (auto& linked : std::exchange(m_linkedEntities, {}))
        if (linked) linked->OnLinkedTokenRemoved(*this);
    for (auto& cover : std::exchange(m_shownCovers, {})) view.ShowPart(cover.part, false);
}

void TokenAnimLinkedEntitiesInfo::OnLinkedTokenRemoved(const TokenAnimLinkedEntitiesInfo& removed) {
    std::erase_if(m_linkedEntities, [&](auto& linked) { return linked.Get() == &removed; });
    for (auto& [neighbour, part] : m_shownCovers)
        if (neighbour.Get() == &removed) view.ShowPart(part, false);
    std::erase_if(m_shownCovers, [&](auto& cover) { return cover.neighbour.Get() == &removed; });
}

std::vector<TokenAnimLinkedEntitiesInfo*> TokenAnimLinkedEntitiesInfo::GetAllLinkedEntities() {
    std::vector<TokenAnimLinkedEntitiesInfo*> all = {this};
    // The list grows as it is walked, so by index, not by iterator. Links go both ways, and
    // without the check for those already found this would never end.
    for (std::size_t i = 0; i < all.size(); ++i)
        for (auto& linked : all[i]->m_linkedEntities)
            if (linked && !Contains(all, linked.Get())) all.push_back(linked.Get());
    return all;
}

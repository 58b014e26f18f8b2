#include "TokenAnimLinkedEntitiesInfo.h"

void TokenAnimLinkedEntitiesInfo::Settings::Describe(Fields& fields) {
    fields("coverLeft", coverLeft);
    fields("coverRight", coverRight);
}

void TokenAnimLinkedEntitiesInfo::Setup(const GridEntity& entity, const GridEntityModel& model) {
    m_gridEntity = entity;
    for (GridIndex cell : entity.GridIndices)
        for (CoordinateOffset step : {CoordinateOffset{-1, 0}, {1, 0}, {0, 1}, {0, -1}}) {
            auto* other = model.FindAt(cell + step, entity.GridEntityTemplateID);
            auto* neighbour = other && *other != entity ? view.Board().GetGridEntityView(*other) : nullptr;
            auto info = neighbour ? neighbour->Object().Get<TokenAnimLinkedEntitiesInfo>() : nullptr;
            if (!info) continue;
            Link(*info);
            if (step.x < 0) left = info, view.ShowPart(settings.coverLeft, true);
            if (step.x > 0) right = info, view.ShowPart(settings.coverRight, true);
        }
}

void TokenAnimLinkedEntitiesInfo::Link(TokenAnimLinkedEntitiesInfo& neighbour) {
    if (Contains(m_linkedEntities, Ref(&neighbour))) return;
    m_linkedEntities.push_back(&neighbour);
    neighbour.m_linkedEntities.push_back(this);
}

void TokenAnimLinkedEntitiesInfo::Destroyed() {
    for (auto& linked : m_linkedEntities) {
        if (!linked) continue;
        if (linked->left.Get() == this) linked->view.ShowPart(linked->settings.coverLeft, false);
        if (linked->right.Get() == this) linked->view.ShowPart(linked->settings.coverRight, false);
    }
}

std::vector<TokenAnimLinkedEntitiesInfo*> TokenAnimLinkedEntitiesInfo::GetAllLinkedEntities() {
    std::vector<TokenAnimLinkedEntitiesInfo*> all = {this};
    for (std::size_t i = 0; i < all.size(); ++i)
        for (auto& linked : all[i]->m_linkedEntities)
            if (linked && !Contains(all, linked.Get())) all.push_back(linked.Get());
    return all;
}

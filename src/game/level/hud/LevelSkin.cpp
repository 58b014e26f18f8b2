/*
 * Swaps the picture of one interface image to suit the level's difficulty or the side map, by
 * names set in the scene data. Both Apply methods end in Show, which ignores an empty name.
 */
#include "LevelSkin.h"

#include "engine/Widgets.h"
#include "game/level/services/ISideMapEvent.h"

void LevelSkin::Apply(LevelSelectionUI difficulty) {
    // Any difficulty other than Default and Hard takes the VeryHard picture.
    if (difficulty != LevelSelectionUI::Default) Show(difficulty == LevelSelectionUI::Hard ? Hard : VeryHard);
}

void LevelSkin::Apply(const SideMapEventComponentProxy& sideMap) {
    using Proxy = SideMapEventComponentProxy;
    using enum SideMapPanel;
    // Pairs each panel with the event's field that names its picture. A panel left at None matches
    // no row and keeps its image.
    static constexpr std::pair<SideMapPanel, std::string Proxy::*> pictures[] = {
        {Bottom, &Proxy::LevelBottomPanelImageRel},         {BottomStretch, &Proxy::LevelBottomStretchPanelImageRel},
        {CurvedTop, &Proxy::LevelCurvedTopPanelImageRel},   {InnerText, &Proxy::LevelInnerTextPanelImageRel},
        {TopStretch, &Proxy::LevelTopStretchPanelImageRel}, {ZorbelWindow, &Proxy::LevelZorbelWindowImageRel}};
    for (auto [panel, picture] : pictures)
        if (panel == SideMap) Show(sideMap.*picture);
}

void LevelSkin::Show(const std::string& picture) {
    if (picture.empty()) return;
    Ref<Image> image = Object().Get<Image>();
    image->picture = picture;
    image->SetEnabled(true);
}

void LevelSkin::Describe(Fields& fields) {
    fields("Hard", Hard);
    fields("VeryHard", VeryHard);
    fields("SideMap", SideMap);
}

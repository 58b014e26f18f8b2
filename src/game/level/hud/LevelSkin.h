#pragma once
#include "engine/Scene.h"
#include "game/match/LevelData.h"

struct SideMapEventComponentProxy;

ENUM(SideMapPanel, None, Bottom, BottomStretch, CurvedTop, InnerText, TopStretch, ZorbelWindow);

// What the image on the same object shows in hard levels and on the side map.  Where nothing is named it stays as it
// is; one that is switched off appears with its picture.
class LevelSkin : public Component {
public:
    void Apply(LevelSelectionUI difficulty);
    void Apply(const SideMapEventComponentProxy& sideMap);
    void Describe(Fields& fields) override;

private:
    void Show(const std::string& picture);
    std::string Hard, VeryHard;
    SideMapPanel SideMap{};
};

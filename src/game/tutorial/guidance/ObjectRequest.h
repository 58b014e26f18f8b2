#pragma once
#include "engine/Scene.h"
#include "game/board/model/GridIndex.h"

ENUM(AnchorPoint, TopLeft, TopCenter, TopRight, MidLeft, MidCenter, MidRight, BottomLeft, BottomCenter, BottomRight);
ENUM(ChildInclusionPolicy, None, All, Encapsulate);

// Something on the screen that data names, and where it is.  It may come, go and move: each question is answered anew.
//
//     PlayButton                                by its ObjectIdentifier.Key
//     optionItemButton#                         all whose key contains what stands before the "#"
//     @Panel                                    by the name of the object
//     PlayButton?Anchor=TopCenter               or Anchor=0.5,0.9: the point that the hand shows; else the middle
//     PlayButton?ChildPolicy=Encapsulate        with all below it, as one rectangle; All: each by itself
//     GridView?Indices=3,4:5,4                  cells of the board, once it has come to rest
//     GridView?Type=SpecialAreaBomb:SpecialWildcard    where such pieces stood then
//
// A field of this type takes such a text.  A mistake in it is logged when its file is read, and costs only that
// parameter.
class ObjectRequest {
public:
    ObjectRequest() = default;
    static ObjectRequest FromText(const std::string& query);
    const std::string& ToText() const { return query; }

    const std::string& Key() const { return key; }
    const std::vector<GridIndex>& AvoidedCells() const { return avoidedCells; }  // by boosts; 0,0 for a malformed one
    bool IsOfBoard() const { return isOfBoard; }

    std::vector<Ref<SceneObject>> Objects();  // the active ones
    Ref<SceneObject> Object();                // the first of them, or nothing
    std::vector<Rect> Rects();                // on the canvas, of those that can be seen
    std::optional<Vec2> Position();           // of the point; on a board always the middle of one of the cells

private:
    void ReadParameter(const std::string& parameter);
    void ReadCells(const std::string& text);
    std::vector<Ref<SceneObject>> Search() const;
    bool FindCells();

    std::string query, key;
    bool isInScene = false, isOfBoard = false;
    Vec2 anchor = {0.5f, 0.5f};
    ChildInclusionPolicy childPolicy{};
    std::vector<std::string> types;
    std::vector<GridIndex> cells, avoidedCells;
    bool hasFoundCells = false;

    std::vector<Ref<SceneObject>> found;
    double searched = -1;  // a search walks through the whole scene, and a tutorial may wait for long
};

#pragma once
// Components that place the children of their object.
#include "Scene.h"

ENUM(Place, Start, Center, End, Stretch);

std::vector<SceneObject*> LaidOut(const SceneObject& object);  // the children that these place

// One after another.  What `grow` of a child asks for is its share of the room that is left.
class Stack : public Component {
public:
    float spacing = 0;
    Vec2 padding;                   // left and right, top and bottom
    Place align = Place::Center;    // across the direction
    Place justify = Place::Center;  // along it, where nothing grows
    bool isReversed = false;

    std::optional<Vec2> PreferredSize(float width) override;
    void Arrange() override;
    void Describe(Fields& fields) override;

protected:
    explicit Stack(float Vec2::* along, float Vec2::* across) : along(along), across(across) {}

private:
    float Vec2::* const along;
    float Vec2::* const across;
};

struct Row : Stack {
    Row() : Stack(&Vec2::x, &Vec2::y) {}
};
struct Column : Stack {  // from the top
    Column() : Stack(&Vec2::y, &Vec2::x) {}
};

// Cells of one size, row by row from the top.
class Grid : public Component {
public:
    int columns = 0;  // 0: as many as fit
    Vec2 cell = {100, 100}, spacing, padding;
    Place align = Place::Center;  // of a row that is not full

    std::optional<Vec2> PreferredSize(float width) override;
    void Arrange() override;
    void Describe(Fields& fields) override;

private:
    int Columns(float width) const;
};

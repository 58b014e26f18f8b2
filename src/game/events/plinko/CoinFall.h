#pragma once
#include "engine/Geometry.h"

#include <memory>

class b2Body;
class b2World;

// A coin that falls among pegs into one of several slots of equal width.  Places are from the middle of the field.
class CoinFall {
public:
    struct Field {
        Vec2 size;
        std::vector<Vec2> pegs;
        float pegRadius = 0, coinRadius = 0;
        int slots = 1;
        float slotHeight = 0;
    };
    CoinFall(const Field& field, Vec2 start);
    ~CoinFall();

    void Update(float seconds);
    Vec2 Place() const;
    float Rotation() const;                           // degrees, to the left
    std::optional<int> Slot() const { return slot; }  // from 0, once the coin lies in it

private:
    void Step();
    const Field field;
    std::unique_ptr<b2World> world;
    b2Body* coin;
    float time = 0;
    std::optional<int> slot;
};

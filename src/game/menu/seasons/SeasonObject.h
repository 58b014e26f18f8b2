#pragma once
#include "engine/Scene.h"

// An object that a season may replace: <Image picture="cake" SeasonObject.assetKey="Treat"/>.  The season's screen for
// that key takes the object's rectangle and its place among its siblings.  Inside such a screen it does nothing.
class SeasonObject : public Component {
public:
    void Created() override;
    void Destroyed() override;
    void Describe(Fields& fields) override { fields("assetKey", assetKey).Required(); }

private:
    void Dress();
    std::string assetKey;
    bool followsSeasons = false;
};

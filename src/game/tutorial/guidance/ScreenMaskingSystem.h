#pragma once
#include "ObjectRequest.h"
#include "game/framework/effects/ScreenMask.h"

// Darkens the screen but for what it is asked to show.  The darkness takes all touches outside its holes.  It comes
// with its first hole, and lets the player go when there has been none for some time.
class ScreenMaskingSystem : public Component {
public:
    static constexpr float patience = 10;  // in seconds

    // The shape is a picture whose opaque part is the hole.  None: a cell of the board, or a rounded box.
    void AddUnmaskedObjectRequest(ObjectRequest request, const std::string& shape = "");
    void RemoveUnmaskedObjectRequest(const std::string& query);  // the same text
    void ClearUnmaskedObjectRequests() { highlights.clear(); }
    void SetAlpha(float darkness) { alpha = darkness; }

    bool IsBlocking() const;  // it takes touches
    bool ShowsSomethingIn(const SceneObject& parent);

    void Update(float seconds) override;
    void Describe(Fields& fields) override { fields("darkness", darkness).Required(); }

private:
    struct Highlight {
        ObjectRequest request;
        std::string shape;
    };
    void CutHoles();

    std::vector<Highlight> highlights;
    Ref<ScreenMask> darkness;
    float alpha = 0, shownAlpha = 0, secondsWithoutHole = 0;
};

bool IsWithin(const SceneObject& object, const SceneObject& parent);

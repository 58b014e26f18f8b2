#pragma once
#include "engine/Animator.h"

// The camera of the opening scene: it zooms into the scenery of the home screen, which lies in several layers, and
// shakes it.  A movement that is stopped leaves everything where it is; the next zoom begins from the layers' rest.
class KitchenEnvironmentController : public Component {
public:
    Routine ZoomIn(float durationSeconds);  // 0: by the next frame
    Routine ZoomOut(float durationSeconds);
    Routine PlayScreenShake(float magnitude, float durationSeconds);
    void RestorePivots();  // the layers stay where they are

    void Started() override;
    void Describe(Fields& fields) override;

private:
    struct EnvironmentObject {
        std::string Transform;  // its name
        Vec2 PositionOffset;    // when it is fully zoomed in
        float ZoomScale = 1;
        Ref<SceneObject> object;
        Vec2 OriginalPosition, OriginalScale, OriginalPivot, PosBeforeZoom;

        void Rest();
        void BeginZoom();
        void ZoomTo(float part);  // 1: fully zoomed in
        void Describe(Fields& fields);
    };
    Routine Zoom(float durationSeconds, Curve curve, bool isIn);

    Ref<SceneObject> envContainer;
    std::vector<EnvironmentObject> objects;
    Curve zoomInCurve, zoomOutCurve;  // of the progress, over time from 0 to 1
};

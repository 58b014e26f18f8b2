#pragma once
#include "engine/Widgets.h"

// A ring that fills while something is being downloaded, and a sign in its place when that has failed
// (Frames/DownloadRing).
class CustomizationOptionDownloadingIndicator : public Component {
public:
    void SetNormalizedProgress(float progress) { radial->fill = std::clamp(progress, 0.0f, 1.0f); }
    void SetError(bool hasFailed) {
        errorIcon->SetActive(hasFailed);
        radialContainer->SetActive(!hasFailed);
    }
    void Describe(Fields& fields) override {
        fields("radial", radial).Required();
        fields("radialContainer", radialContainer).Required();
        fields("errorIcon", errorIcon).Required();
    }

private:
    Ref<Image> radial;
    Ref<SceneObject> radialContainer, errorIcon;
};

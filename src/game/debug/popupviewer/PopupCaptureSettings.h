#pragma once

// A window size of the popup viewer.  Its id names the folder of its pictures.
struct DebugViewerResolution {
    std::string id;
    int width = 0, height = 0;

    void Describe(Fields& fields) {
        fields("id", id).Required();
        fields("width", width).Required();
        fields("height", height).Required();
    }
};

// How the popup viewer captures.  The delays are seconds of game time.
struct PopupCaptureSettings {
    std::string screenshotFolderName;
    float delayBeforeStarting = 0, delayForPresentation = 0, delayBetweenScreenshots = 0;
    float automatedCaptureTimescale = 1;

    void Describe(Fields& fields) {
        fields("screenshotFolderName", screenshotFolderName).Required();
        fields("delayBeforeStarting", delayBeforeStarting);
        fields("delayForPresentation", delayForPresentation);
        fields("delayBetweenScreenshots", delayBetweenScreenshots);
        fields("automatedCaptureTimescale", automatedCaptureTimescale);
    }
};

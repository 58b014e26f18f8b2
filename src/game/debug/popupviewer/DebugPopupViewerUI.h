#pragma once
#include "PopupCaptureSettings.h"
#include "engine/TextEntry.h"

// Shows each popup of the game with its sample data over the current scene, and steps through languages and window
// sizes.  The language and the size stay when it closes.
class DebugPopupViewerUI : public Component {
public:
    static constexpr auto prefab = "Prefabs/Debug/DebugPopupViewerUI";
    static Ref<DebugPopupViewerUI> Open();  // the one that is open, or a new one

    std::vector<std::string> popups;  // their paths
    std::vector<DebugViewerResolution> resolutionMap;
    PopupCaptureSettings capture;

    void DisplayPopupByIndex(int index);
    void KeepOnlyCurrentLanguage();
    void Close();

    // Saves <project>/<screenshotFolderName>/<resolution>/<popup>/<language>.png for all of them, in place of the last
    // capture, and closes the viewer.  A failure is logged and leaves it open.  Refused in Production.
    void StartAutomatedScreenShotCapture();
    bool IsCapturing() const { return !capturing.IsEnded(); }
    std::filesystem::path CaptureFolder() const;  // throws DataError unless the settings give plain names

    void Created() override;
    void Describe(Fields& fields) override;

private:
    void ShowNextPopup();
    void ShowPreviousPopup();
    void ShowNextLanguage();
    void ShowPreviousLanguage();
    void ShowNextResolution();
    void UpdateLanguage(int index);
    void UpdateResolution(int index);
    void CloseCurrentPopup();

    void FillList();
    void ToggleList() { popupList->SetActive(!popupList->IsActiveSelf()); }

    Routine CaptureAndClose();
    Routine CaptureAll(std::filesystem::path root);
    Routine CapturePopup(int index, std::filesystem::path folder);

    std::vector<std::string> languages;                           // their codes
    int popupIndex = 0, languageIndex = 0, resolutionIndex = -1;  // no size is applied at first
    Routine capturing;
    Ref<Label> popupNameLabel, languageLabel, resolutionLabel;
    Ref<SceneObject> controls, popupList, listViewRoot;
};

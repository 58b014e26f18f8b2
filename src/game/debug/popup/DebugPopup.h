#pragma once
#include "game/framework/popups/AbstractPopupController.h"
#include "packages/DebugMenuSystem/DebugRows.h"

// The testers' cheat panel: a popup that code fills with rows and then launches.  It comes and goes without a clip, so
// it works at any time scale.  While one exists, no touch reaches the game.
class DebugPopup : public AbstractPopupController, public DebugRows {
public:
    static constexpr auto PopupPath = "Prefabs/UI/Popups/Debug/DebugPopup";
    static constexpr auto PopupPathWithLogBox = "Prefabs/UI/Popups/Debug/DebugPopupWithLogBox";
    static Ref<DebugPopup> Create(const std::string& title, const char* path = PopupPath);

    void Open();                           // waits for the popups that are shown or queued
    void OpenInPlaceOfCurrent();           // at once; the current popup is hidden until this one closes
    void OpenInPlaceOf(DebugPopup& menu);  // in place of that popup, which closes

    // A button that launches another debug popup, with the caption as its title: over this one, or in place of it.
    using Fill = std::function<void(DebugPopup&)>;
    void AddPopupButton(const std::string& caption, Fill fill);
    void AddNextPopupButton(const std::string& caption, Fill fill);

    void LogText(const std::string& text);  // into the log box, if it has one

    void OnCloseButtonPressed() override;  // also starts the game's time again where it stands still
    void InitWithSpoofData() override;
    void Started() override;
    void Destroyed() override;
    void Describe(Fields& fields) override;

private:
    void SetUp(const std::string& text);
    Ref<SceneObject> content;
    Ref<Label> title, logBoxText;
    Ref<ScrollView> logBox;
    Ref<class InputService> suspendedInput;
};

/*
 * Opens the game's popups one at a time with sample data and steps through them, the languages and
 * the window sizes by index. Each step ends in DisplayPopupByIndex, which closes the current popup
 * and builds the chosen one, so that it takes on the language and size just set. The capture walks
 * the same three lists, with sizes outermost and languages innermost, and saves a picture of each
 * combination.
 */
#include "DebugPopupViewerUI.h"

#include "engine/Engine.h"
#include "engine/Screen.h"
#include "game/debug/ShowScreen.h"
#include "game/framework/Refs.h"
#include "game/framework/popups/PopupManager.h"
#include "packages/BuildManager/Build.h"
#include "packages/DebugMenuSystem/DebugFolders.h"
#include "packages/DebugMenuSystem/rows/FilteredListView.h"
#include "packages/Localisation/LocalisationManager.h"

// Keeps what follows the last slash: "Popups/Shop" gives "Shop". Without a slash, rfind returns
// npos, and npos + 1 wraps to 0, so the whole path is kept.
static std::string PopupName(const std::string& path) { return path.substr(path.rfind('/') + 1); }

// Brings an index that is one step outside the list back in. With 5 entries, -1 gives (-1 + 5) % 5
// = 4, and 5 gives 0. The size is cast to int because -1 would turn into a huge number in unsigned
// arithmetic. The list must not be empty, or the remainder divides by zero.
static int Wrapped(int index, const auto& list) { return (index + int(list.size())) % int(list.size()); }

Ref<DebugPopupViewerUI> DebugPopupViewerUI::Open() {
    auto open = Engine::Current().Root().GetInChildren<DebugPopupViewerUI>();
    return open ? open : LoadScreen<DebugPopupViewerUI>(prefab);
}

void DebugPopupViewerUI::Created() {
    auto localisation = ServiceManager::Get<LocalisationManager>();
    for (const LanguageDefinition& language : localisation->LanguagesProvider.AllLanguages()) {
        // Read before the push, when the size is still the index that this language is about to
        // get.
        if (language == localisation->CurrentLanguage()) languageIndex = int(languages.size());
        languages.push_back(language.LanguageCode);
    }
    // Usually sets the language that is current already, to fill the label; if none matched, the
    // first in the list becomes current.
    UpdateLanguage(languageIndex);
    popups = AllPopups(Engine::Current().resources);
    FillList();
    DisplayPopupByIndex(0);
}

void DebugPopupViewerUI::Close() {
    // The popup is in the care of the scene's manager, so it is closed separately from the viewer.
    CloseCurrentPopup();
    Object().Destroy();
}

// ---- Showing and stepping ----

// Without its exit clip, which would stand still at time scale 0.
void DebugPopupViewerUI::CloseCurrentPopup() {
    Ref<PopupManager> manager = CurrentScene().PopupManager;
    if (manager && manager->CurrentPopup()) manager->CurrentPopup()->Close(true);
}

void DebugPopupViewerUI::DisplayPopupByIndex(int index) {
    CloseCurrentPopup();
    // Also catches the first call, with index 0, when there are no popups.
    if (index < 0 || index >= int(popups.size()))
        return Log(LogLevel::Error,
                   fmt::format("Index {} does not exist in popups list (length {}", index, popups.size()));
    popupIndex = index;  // also of a broken popup, or stepping could never pass it
    popupNameLabel->text = PopupName(popups[index]);
    popupList->SetActive(false);
    // A popup that fails to open costs a line in the log, and the viewer can step on.
    if (!Guard(popups[index].c_str(), [&] { OpenSamplePopup(popups[index]); }))
        Log(LogLevel::Error, "Failed to instantiate popup");
}

void DebugPopupViewerUI::ShowNextPopup() { DisplayPopupByIndex(Wrapped(popupIndex + 1, popups)); }
void DebugPopupViewerUI::ShowPreviousPopup() { DisplayPopupByIndex(Wrapped(popupIndex - 1, popups)); }

void DebugPopupViewerUI::ShowNextLanguage() {
    UpdateLanguage(Wrapped(languageIndex + 1, languages));
    DisplayPopupByIndex(popupIndex);
}

void DebugPopupViewerUI::ShowPreviousLanguage() {
    UpdateLanguage(Wrapped(languageIndex - 1, languages));
    DisplayPopupByIndex(popupIndex);
}

void DebugPopupViewerUI::ShowNextResolution() {
    // The index starts at -1, so the first press applies size 0.
    UpdateResolution(Wrapped(resolutionIndex + 1, resolutionMap));
    DisplayPopupByIndex(popupIndex);
}

void DebugPopupViewerUI::KeepOnlyCurrentLanguage() {
    // Leaves the capture one picture for each popup and size. The index has to follow, as the old
    // one may lie beyond the single entry.
    languages = {languages[languageIndex]};
    languageIndex = 0;
}

void DebugPopupViewerUI::UpdateLanguage(int index) {
    languageIndex = index;
    languageLabel->text = languages[index];
    ServiceManager::Get<LocalisationManager>()->SetCurrentLanguage(languages[index]);
}

void DebugPopupViewerUI::UpdateResolution(int index) {
    resolutionIndex = index;
    const DebugViewerResolution& resolution = resolutionMap[index];
    resolutionLabel->text = resolution.id;
    Engine::Current().SetWindowSize({float(resolution.width), float(resolution.height)});
}

// ---- The list ----

void DebugPopupViewerUI::FillList() {
    std::vector<FilteredListView::Entry> entries;
    // Each entry remembers an index into popups, so the order of popups must not change after
    // this.
    for (int index = 0; index < int(popups.size()); ++index)
        entries.push_back({PopupName(popups[index]), [this, index] { DisplayPopupByIndex(index); }});
    LoadScreen<FilteredListView>(FilteredListView::prefab, listViewRoot.Get())->SetupContent(std::move(entries));
}

// ---- The capture ----

// The capture deletes its folder, so a name must not lead anywhere else.
static const std::string& PlainFolderName(const std::string& name) {
    // The parameter is unsigned because isalnum is undefined for negative values, which a plain
    // char can have.
    auto isPlain = [](unsigned char c) { return std::isalnum(c) || c == '-' || c == '_'; };
    // An empty name needs its own test: all_of accepts it, and joining it to the project path
    // would still mean the project folder. Dots and slashes are not plain, so "../x" is refused as
    // well.
    if (name.empty() || !std::ranges::all_of(name, isPlain))
        throw DataError("\"" + name + "\" is no plain folder name");
    return name;
}

std::filesystem::path DebugPopupViewerUI::CaptureFolder() const {
    // Checks the folders of the sizes too, so a bad ID is found before anything is deleted.
    for (const DebugViewerResolution& resolution : resolutionMap) PlainFolderName(resolution.id);
    return DebugFolders::Current().project / PlainFolderName(capture.screenshotFolderName);
}

void DebugPopupViewerUI::StartAutomatedScreenShotCapture() {
    if (Build::IsProduction()) return Log(LogLevel::Error, "Cannot perform automated capture outside of editor.");
    // The routine is kept because IsCapturing asks it; a second start during a capture does
    // nothing.
    if (!IsCapturing()) capturing = StartRoutine(CaptureAndClose());
}

Routine DebugPopupViewerUI::CaptureAndClose() {
    // The folder is worked out before CaptureAll hides or changes anything. If either throws,
    // Close is not reached.
    co_await CaptureAll(CaptureFolder());
    Close();
}

Routine DebugPopupViewerUI::CaptureAll(std::filesystem::path root) {
    struct Restore {  // also when the capture fails
        Ref<SceneObject> controls;
        double& timeScale;
        // Must stay below timeScale: members are initialised in order of declaration, and this one
        // reads through that reference.
        double before = timeScale;
        ~Restore() {
            timeScale = before;
            // The viewer, and its controls with it, may have been destroyed before the routine
            // ended.
            if (controls) controls->SetActive(true);
        }
    } restore = {controls, MainLoop::Current().timeScale};
    controls->SetActive(false);
    // The delays count game time, so at a scale of 4 a delay of 2 lasts half a real second. At 0
    // they would never end.
    MainLoop::Current().timeScale = capture.automatedCaptureTimescale;
    co_await Seconds(capture.delayBeforeStarting);

    // Cleared once for the whole run, so no pictures stay behind of popups, sizes or languages
    // that have since gone.
    std::filesystem::remove_all(root);
    // With sizes outermost, the window changes as seldom as possible: 3 sizes, 40 popups and 10
    // languages make 1200 pictures but only 3 changes of size.
    for (int resolution = 0; resolution < int(resolutionMap.size()); ++resolution) {
        UpdateResolution(resolution);
        for (int popup = 0; popup < int(popups.size()); ++popup)
            co_await CapturePopup(popup, root / resolutionMap[resolution].id / PopupName(popups[popup]));
    }
}

Routine DebugPopupViewerUI::CapturePopup(int index, std::filesystem::path folder) {
    std::filesystem::create_directories(folder);
    for (int language = 0; language < int(languages.size()); ++language) {
        UpdateLanguage(language);
        // Opened again for each language, after the language is set, so that its texts are built
        // in the new one.
        DisplayPopupByIndex(index);
        co_await Seconds(capture.delayForPresentation);
        // The screenshot has to wait for the end of the frame to show the popup as it is drawn.
        co_await EndOfFrame();
        std::string file = folder / (languages[language] + ".png");
        auto picture = Engine::Current().Screenshot();
        // Throws instead of logging and going on, so one picture that can't be saved ends the
        // whole capture, and Restore brings back the controls and the time scale.
        if (!picture || !SavePicture(*picture, file)) throw std::runtime_error(file + " can't be written");
        co_await Seconds(capture.delayBetweenScreenshots);
    }
}

void DebugPopupViewerUI::Describe(Fields& fields) {
    fields("resolutionMap", resolutionMap).Required();
    fields("capture", capture).Required();
    fields("controls", controls).Required();
    fields("popupNameLabel", popupNameLabel).Required();
    fields("languageLabel", languageLabel).Required();
    fields("resolutionLabel", resolutionLabel).Required();
    fields("popupList", popupList).Required();
    fields("listViewRoot", listViewRoot).Required();
    fields.Operation("ShowNextPopup", &DebugPopupViewerUI::ShowNextPopup).Required();
    fields.Operation("ShowPreviousPopup", &DebugPopupViewerUI::ShowPreviousPopup).Required();
    fields.Operation("ShowNextLanguage", &DebugPopupViewerUI::ShowNextLanguage).Required();
    fields.Operation("ShowPreviousLanguage", &DebugPopupViewerUI::ShowPreviousLanguage).Required();
    fields.Operation("ShowNextResolution", &DebugPopupViewerUI::ShowNextResolution).Required();
    fields.Operation("ToggleList", &DebugPopupViewerUI::ToggleList).Required();
    fields.Operation("Close", &DebugPopupViewerUI::Close).Required();
}

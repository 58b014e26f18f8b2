/*
 * Runs the editor's screen by polling. Buttons, shortcuts and editor events change the level, its
 * file or the chosen page, and mostly just mark the page stale; Update then looks for a quit,
 * takes keys, rebuilds the form if it is stale and not in use, and refreshes titles, tabs and
 * buttons. Steps that would replace the level travel as callbacks through AfterAskingToSave, Save
 * and SaveAs, so they wait for the designer's answer and for a save that worked. While a test
 * runner exists, the drawing is hidden and the form shows the run instead of the chosen page.
 */
#include "LevelEditorSceneController.h"

#include "MatchThreeTestRunner.h"
#include "engine/Dropdown.h"
#include "engine/Engine.h"
#include "game/level/LevelContent.h"
#include "game/level/LevelServices.h"
#include "game/tools/editor/panels/EditorBoardView.h"
#include "game/tools/editor/panels/EditorDialogs.h"
#include "game/tools/editor/panels/EditorPanels.h"
#include "game/tools/editor/panels/PalettePanel.h"

// Started calls this too, so whoever needs the editor earlier may call it first, and the second
// call does nothing. The order matters: the editor is built on the content, and the files hold a
// reference to the editor.
void LevelEditorSceneController::Initialise() {
    if (editor) return;
    const Resources& resources = Engine::Current().resources;
    content.emplace([&](const std::string& name) { return resources.ReadText(name, ".json"); },
                    LevelServices::Current().Content().match);
    editor.emplace(*content);
    // The layers file serves as a landmark: the folder it is found in becomes the data folder.
    files.emplace(*editor, /*dataFolder=*/resources.Find(EntityLayersData::file, ".json")->parent_path());
    files->takePicture = [this] { return board->TakePicture(); };
    board->Show(*editor);
    palette->Show(*editor);
    // The events only mark the page. Several changes in one frame then cost one rebuild, and a
    // control of the form that caused the change is not cleared away inside its own callback.
    editor->OnLevelDataChangedEvent.Add(this, [this] { isPageStale = true; });
    editor->OnForceSelectedEntityChangeDelegate.Add(this, [this] { isPageStale |= page == EditorPage::Piece; });
    editor->OnSelectionChangedDelegate.Add(this, &LevelEditorSceneController::OnSelectionChanged);
    Tell("Choose a piece on the left and drag it over the board. New cubes come in at spawners: paint one at the top "
         "of each column.");
}

// ---- Files ----

void LevelEditorSceneController::LoadLevelFile(const std::string& path) {
    // An error may have several lines; each becomes a remark of its own.
    if (auto outcome = files->LoadLevelFile(path))
        Tell("Opened " + path, *outcome);
    else
        Tell(path + " was not opened:", Split(outcome.error(), "\n"), true);
}

// Complaints do not make a save fail: with two of them the message reads "Saved ..., but:" with
// two points below, and the result is still true, so a waiting action goes on.
bool LevelEditorSceneController::SaveLevel(const std::string& path) {
    auto outcome = files->SaveLevel(path);
    if (!outcome)
        Tell("The level was not saved:", {outcome.error()}, true);
    else
        Tell(fmt::format("Saved {}{}", path, outcome->empty() ? "" : ", but:"), *outcome);
    return outcome.has_value();
}

// A save that fails drops `then`, so the level stays open with the reason on show. Without a
// current file the action waits for the dialog of SaveAs.
void LevelEditorSceneController::Save(Action then) {
    if (!files->HasCurrentFilename()) return SaveAs(std::move(then));
    if (SaveLevel(files->GetSaveFilePath())) then();
}

void LevelEditorSceneController::SaveAs(Action then) {
    // The lambda keeps its own copy of `then`, since the answer may come long after this call has
    // returned.
    dialogs->AskWhereToSave(*files, [this, then](const std::string& path) {
        if (SaveLevel(path)) then();
    });
}

void LevelEditorSceneController::AfterAskingToSave(Action then) {
    // With nothing to lose the action runs at once, before this returns. Otherwise the dialog gets
    // two ways on: save first and then act, or act without saving.
    if (!editor->HasUnsavedChanges()) return then();
    dialogs->AskAboutUnsavedChanges([this, then] { Save(then); }, then);
}

void LevelEditorSceneController::OnNewPressed() {
    AfterAskingToSave([this] {
        files->SetUpNewLevel();
        Tell("A new level.");
    });
}

void LevelEditorSceneController::OnOpenPressed() {
    // The file is chosen first and the unsaved changes come second, so a designer who picks no
    // file is not asked about them.
    dialogs->AskWhichToOpen(
        *files, [this](const std::string& path) { AfterAskingToSave([this, path] { LoadLevelFile(path); }); });
}

void LevelEditorSceneController::OnSavePressed() {
    Save([] {});
}

void LevelEditorSceneController::OnSaveAsPressed() {
    SaveAs([] {});
}

void LevelEditorSceneController::OnCheckPressed() {
    auto complaints = files->CheckLevel();
    Tell(complaints.empty() ? "The check finds nothing wrong." : "The check says:", complaints);
}

// The window's close button only sets `quits`, which can still be taken back in this frame.
void LevelEditorSceneController::AskBeforeQuitting() {
    Input& input = Engine::Current().input;
    // `mayQuit` is set once the question has been answered, and lets the next quit pass.
    if (!input.quits || mayQuit) return;
    // The focus goes before the look at unsaved changes, so that a field which hands over its text
    // on losing focus is still counted.
    EditorForm::DropKeyboardFocus();
    if (!editor->HasUnsavedChanges()) return;
    // The quit is taken back for now, and a test run is ended so that the question is asked over
    // the editor itself.
    input.quits = false;
    ShutDownTestLevel();
    AfterAskingToSave([this] {
        // The flag comes before the new quit. A designer who goes on without saving still has
        // unsaved changes, and would otherwise be asked again at every attempt.
        mayQuit = true;
        Engine::Current().Quit();
    });
}

// ---- Test runs ----

void LevelEditorSceneController::OnPlayPressed() { testRunner ? ShutDownTestLevel() : LaunchTestLevel(); }

void LevelEditorSceneController::LaunchTestLevel() {
    // One runner makes one run, so a restart ends the old one and creates another.
    ShutDownTestLevel();
    // The check runs before the attempt, so its complaints can be shown whether the level starts
    // or not.
    LevelEditorFiles::Remarks complaints = files->CheckLevel();
    testRunner = testRunPrefab.Create(*stage);
    try {
        testRunner->LoadLevel(editor->Level().ToRaw(), files->GetSaveFilename(), content->settings,
                              currentLevelEditorWinStreakLevel);
    } catch (const std::exception& error) {
        // The runner may be half set up when LoadLevel throws. It is destroyed, which leaves the
        // designer in the editor with the reason and the complaints.
        ShutDownTestLevel();
        return Tell(fmt::format("This level cannot be played: {}.", error.what()), complaints, true);
    }
    testRunner->OnStopRequested.Add(this, &LevelEditorSceneController::ShutDownTestLevel);
    drawing->SetActive(false);
    isPageStale = true;
    Tell(complaints.empty() ? "The check finds nothing wrong." : "The check says:", complaints);
}

void LevelEditorSceneController::ShutDownTestLevel() {
    // `testRunner` is not reset by hand: the code counts on a Ref reading as empty once its object
    // is destroyed. Without a run this does nothing, so callers need not ask first.
    if (!testRunner) return;
    testRunner->Object().Destroy();
    drawing->SetActive(true);
    isPageStale = true;
}

void LevelEditorSceneController::ShowTestRunPage() {
    std::vector<std::string> streaks = {"None"};
    // The place in the list is the streak level itself: with three entries in the settings the
    // choices are None, 1, 2 and 3 in a row, and picking the last passes 3 to LoadLevel.
    for (std::size_t wins = 1; wins <= content->settings.LevelEditorWinStreak.size(); ++wins)
        streaks.push_back(fmt::format("{} in a row", wins));
    form->Heading("Test run");
    runSummary = form->Note(testRunner->Summary());
    form->Line("Boosts of a win streak").Choice(streaks, {currentLevelEditorWinStreakLevel, [this](int level) {
                                                              // The level is stored first because LaunchTestLevel
                                                              // reads it. It also outlasts the run, so "Start
                                                              // again" and later runs keep it.
                                                              currentLevelEditorWinStreakLevel = level;
                                                              LaunchTestLevel();
                                                          }});
    form->Line().Button("Start again", [this] { LaunchTestLevel(); });
    form->Heading("Check");
    // Repeats what LaunchTestLevel told, which is there in time since the page is built in a later
    // step of Update.
    form->Note(message->text);
}

// ---- Editing ----

void LevelEditorSceneController::OnUndoPressed() { editor->HandleUndoHistoryPressed(); }

void LevelEditorSceneController::OnRedoPressed() { editor->HandleRedoHistoryPressed(); }

void LevelEditorSceneController::OnPagePressed(EditorPage newPage) {
    // The exchange gives the old page. Only a real change scrolls back to the top; pressing the
    // open tab rebuilds it where it stands.
    if (std::exchange(page, newPage) != newPage) form->Object().GetInParents<ScrollView>()->SetOffset({});
    isPageStale = true;
}

// The page of extras stays, since it takes cells from the selection.
void LevelEditorSceneController::OnSelectionChanged() {
    // An emptied selection does not change the page, but the Piece page must still be rebuilt to
    // show that nothing is selected.
    if (!editor->Selection().empty() && page != EditorPage::Extras) OnPagePressed(EditorPage::Piece);
    isPageStale |= page == EditorPage::Piece;
}

void LevelEditorSceneController::TakeKeys() {
    using Self = LevelEditorSceneController;
    static const std::map<char, void (Self::*)()> shortcuts = {
        {'n', &Self::OnNewPressed},  {'o', &Self::OnOpenPressed}, {'s', &Self::OnSavePressed},
        {'p', &Self::OnPlayPressed}, {'z', &Self::OnUndoPressed}, {'y', &Self::OnRedoPressed}};
    const Input& input = Engine::Current().input;
    // Back closes the innermost thing only: an open dropdown list takes the key for itself, then
    // comes a dialog, and then the test run.
    if (Contains(input.keys, Key::Back) && !DropdownList::IsAnyOpen())
        dialogs->IsOpen() ? dialogs->Close() : ShutDownTestLevel();
    for (char letter : input.shortcuts) {
        // An open dialog blocks all shortcuts, and a test run all but the one that stops it.
        if (!shortcuts.contains(letter) || dialogs->IsOpen() || (testRunner && letter != 'p')) continue;
        EditorForm::DropKeyboardFocus();
        // Asked after the focus was dropped, so a text field that had it need not stop the
        // shortcut, while a control still in use does. Ctrl-like Z with Shift is looked up as 'y',
        // which is redo.
        if (!EditorForm::IsInUse()) (this->*shortcuts.at(letter == 'z' && input.isShiftHeld ? 'y' : letter))();
    }
    // Unlike the shortcuts, this leaves the focus alone: while a field is being edited, Delete
    // must not remove pieces from the board.
    if (Contains(input.keys, Key::Delete) && !testRunner && !dialogs->IsOpen() && !EditorForm::IsInUse())
        editor->HandleDeletePressed();
}

// ---- What is shown ----

void LevelEditorSceneController::Update(float) {
    if (!editor) return;
    // Quitting is looked at first, as it can only be taken back within the frame. The page comes
    // after the keys, so what a key changed shows at once.
    AskBeforeQuitting();
    TakeKeys();
    // A rebuild clears every control, so it waits while the designer is using one; the mark stays
    // set until then.
    if (isPageStale && !EditorForm::IsInUse()) ShowPage();
    ShowState();
}

void LevelEditorSceneController::Tell(const std::string& text, const LevelEditorFiles::Remarks& remarks,
                                      bool isFailure) {
    message->text = text;
    for (const std::string& remark : remarks) message->text += "\n•  " + remark;
    // Three cases, three colours: a failure, a success with remarks, and a plain success.
    message->color = Color::FromText(isFailure ? "#C0143C" : remarks.empty() ? "#4B2142" : "#A8380C");
    message->Object().GetInParents<ScrollView>()->SetOffset({});
}

void LevelEditorSceneController::ShowPage() {
    // Cleared before the page is built, so that a change made during the building marks it again.
    isPageStale = false;
    form->Clear();
    if (testRunner) return ShowTestRunPage();
    auto complain = [this](const std::string& text) {
        Tell(text, {}, true);
        // The rebuild fills the fields from the editor again, in place of the entry that was
        // refused.
        isPageStale = true;
    };
    switch (page) {
    case EditorPage::Level:
        return ShowLevelPanel(*form, *editor, LevelServices::Current().Content().objectiveViewSettings);
    case EditorPage::Piece: return ShowPiecePanel(*form, *editor, complain);
    case EditorPage::Board: return ShowBoardPanel(*form, *editor);
    case EditorPage::Refill: return ShowRefillPanel(*form, *editor);
    case EditorPage::Extras: return ShowExtrasPanel(*form, *editor);
    }
}

static std::string HintFor(const LevelEditor& editor) {
    const PaletteSelectionModel& palette = editor.PaletteSelection();
    switch (editor.Mode()) {
    case LevelEditorMode::Add:
        if (!palette.Entity) return "Choose a piece in the palette.";
        return fmt::format("Drag to paint: {}. The right button erases, Shift selects.", palette.EntityName);
    case LevelEditorMode::Erase: return "Drag to erase, one layer at a time. To take cells away, paint a Hole.";
    case LevelEditorMode::Pick: return "Click a piece to select all that are like it.";
    case LevelEditorMode::Select: return "Click a piece to select it. Drag with Shift to select more, or fewer.";
    }
    // Reached only by a value outside the listed modes.
    return "";
}

// The tabs are matched by object name, and each needs a child called "chosen".
static void MarkChosenTab(SceneObject& tabs, const std::string& name) {
    for (SceneObject* tab : tabs.Children()) tab->Find("chosen")->SetActive(tab->name == name);
}

// Runs in each Update and asks the editor and files afresh, so undo, saving and mode changes need
// no event to show here.
void LevelEditorSceneController::ShowState() {
    title->text = (files->HasCurrentFilename() ? files->GetSaveFilename() : "New level")
                  + (editor->HasUnsavedChanges() ? " (not saved)" : "");
    message->Object().width = message->Object().Parent()->Size().x;  // a scroll view does not stretch its content
    hint->text = HintFor(*editor);
    // The names are made from the enum values: Erase lights the tab "EraseMode", and Refill
    // "RefillPage". In a test run the empty name matches no page tab.
    MarkChosenTab(*modeButtons, fmt::format("{}Mode", editor->Mode()));
    MarkChosenTab(*pageButtons, testRunner ? "" : fmt::format("{}Page", page));
    undoButton->interactable = editor->CanUndo();
    redoButton->interactable = editor->CanRedo();
    playButton->Object().SetActive(!testRunner);
    stopButton->Object().SetActive(bool(testRunner));
    for (auto& part : {palettePanel, fileButtons, pageButtons}) {
        part->isInteractable = !testRunner;
        part->alpha = testRunner ? 0.4f : 1;
    }
    // The label exists only once the test page has been built, which may be later than the start
    // of the run.
    if (testRunner && runSummary) runSummary->text = testRunner->Summary();
}

// The texts are the keys by which scene data refers to these fields and operations, so a rename
// here needs the same rename there.
void LevelEditorSceneController::Describe(Fields& fields) {
    using Self = LevelEditorSceneController;
    fields("drawing", drawing).Required();
    fields("stage", stage).Required();
    fields("palettePanel", palettePanel).Required();
    fields("fileButtons", fileButtons).Required();
    fields("modeButtons", modeButtons).Required();
    fields("pageButtons", pageButtons).Required();
    fields("board", board).Required();
    fields("palette", palette).Required();
    fields("form", form).Required();
    fields("dialogs", dialogs).Required();
    fields("title", title).Required();
    fields("hint", hint).Required();
    fields("message", message).Required();
    fields("undoButton", undoButton).Required();
    fields("redoButton", redoButton).Required();
    fields("playButton", playButton).Required();
    fields("stopButton", stopButton).Required();
    fields("testRunPrefab", testRunPrefab).Required();
    fields.Operation("OnNewPressed", &Self::OnNewPressed).Required();
    fields.Operation("OnOpenPressed", &Self::OnOpenPressed).Required();
    fields.Operation("OnSavePressed", &Self::OnSavePressed).Required();
    fields.Operation("OnSaveAsPressed", &Self::OnSaveAsPressed).Required();
    fields.Operation("OnCheckPressed", &Self::OnCheckPressed).Required();
    fields.Operation("OnPlayPressed", &Self::OnPlayPressed).Required();
    fields.Operation("OnUndoPressed", &Self::OnUndoPressed).Required();
    fields.Operation("OnRedoPressed", &Self::OnRedoPressed).Required();
    fields.Operation("OnModePressed", &Self::OnModePressed).Required();
    fields.Operation("OnPagePressed", &Self::OnPagePressed).Required();
}

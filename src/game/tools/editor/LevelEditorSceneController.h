#pragma once
#include "LevelEditorFiles.h"
#include "engine/Template.h"
#include "engine/Widgets.h"

class EditorBoardView;
class EditorDialogs;
class EditorForm;
class MatchThreeTestRunner;
class PalettePanel;

ENUM(EditorPage, Level, Piece, Board, Refill, Extras);

// The editor's screen: it connects the panels, the board and the keyboard to a LevelEditor, tells the designer how
// loading, saving and checking went, and hosts the test runs.  Nothing discards unsaved changes without asking.
class LevelEditorSceneController : public Component {
public:
    static constexpr auto ScenePath = "Prefabs/Debug/LevelEditor/LevelEditorScene";

    void Initialise();  // begins a new level, unless it has done so; throws DataError
    LevelEditor& Editor() { return *editor; }
    LevelEditorFiles& Files() { return *files; }

    void LoadLevelFile(const std::string& path);
    bool SaveLevel(const std::string& path);

    void LaunchTestLevel();
    void ShutDownTestLevel();
    Ref<MatchThreeTestRunner> GetTestRunner() const { return testRunner; }

    void Started() override { Initialise(); }
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

private:
    using Action = std::function<void()>;
    void Save(Action then);
    void SaveAs(Action then);
    void AfterAskingToSave(Action then);
    void OnNewPressed();
    void OnOpenPressed();
    void OnSavePressed();
    void OnSaveAsPressed();
    void OnCheckPressed();
    void OnPlayPressed();
    void OnUndoPressed();
    void OnRedoPressed();
    void OnModePressed(LevelEditorMode mode) { editor->SetMode(mode); }
    void OnPagePressed(EditorPage newPage);
    void OnSelectionChanged();
    void TakeKeys();
    void AskBeforeQuitting();

    void Tell(const std::string& text, const LevelEditorFiles::Remarks& remarks = {}, bool isFailure = false);
    void ShowState();
    void ShowPage();
    void ShowTestRunPage();

    Ref<SceneObject> drawing, stage, palettePanel, fileButtons, modeButtons, pageButtons;
    Ref<EditorBoardView> board;
    Ref<PalettePanel> palette;
    Ref<EditorForm> form;
    Ref<EditorDialogs> dialogs;
    Ref<Label> title, hint, message, runSummary;
    Ref<Button> undoButton, redoButton, playButton, stopButton;
    Template<MatchThreeTestRunner> testRunPrefab;

    std::optional<LevelEditorContent> content;
    std::optional<LevelEditor> editor;
    std::optional<LevelEditorFiles> files;
    Ref<MatchThreeTestRunner> testRunner;
    int currentLevelEditorWinStreakLevel = 0;
    EditorPage page = EditorPage::Level;
    bool isPageStale = true, mayQuit = false;
};

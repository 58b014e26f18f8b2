#pragma once
#include "EditorForm.h"
#include "engine/Template.h"
#include "game/tools/editor/LevelEditorFiles.h"

// The editor's questions, one at a time, above everything else.  Cancelling one does nothing.
class EditorDialogs : public Component {
public:
    using Action = std::function<void()>;
    using TakePath = std::function<void(const std::string& path)>;

    void AskAboutUnsavedChanges(Action save, Action discard);
    void AskWhichToOpen(const LevelEditorFiles& files, TakePath open);
    void AskWhereToSave(const LevelEditorFiles& files, TakePath save);  // and again before it replaces another level

    bool IsOpen() const { return bool(dialog); }
    void Close();
    void Describe(Fields& fields) override { fields("dialogPrefab", dialogPrefab).Required(); }

private:
    EditorForm& Open(const std::string& title, float height);
    Action Closing(Action action);
    void AskBeforeReplacing(const std::string& path, TakePath save);

    Template<> dialogPrefab;
    Ref<SceneObject> dialog;
};

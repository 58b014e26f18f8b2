/*
 * Puts the editor's questions on screen from one dialog prefab. Open takes away any earlier dialog
 * and returns an empty form, which the asking method fills with notes, entries and buttons. Most
 * answers go through Closing, so the dialog is gone before the answer's action runs. Saving under
 * a name differs: its button checks the name first, and then keeps the dialog, moves on to the
 * question about replacing, or closes and saves.
 */
#include "EditorDialogs.h"

#include "engine/TextEntry.h"

EditorForm& EditorDialogs::Open(const std::string& title, float height) {
    Close();
    dialog = dialogPrefab.Create(Object());
    dialog->Find("panel")->height = height;
    dialog->Find("title")->Get<Label>()->text = title;
    dialog->Find("close")->Get<Button>()->click.Add(this, &EditorDialogs::Close);
    return *dialog->GetInChildren<EditorForm>();
}

void EditorDialogs::Close() {
    // The Ref is not reset here, so IsOpen relies on it turning false by itself once the object is
    // destroyed.
    if (dialog) dialog->Destroy();
}

EditorDialogs::Action EditorDialogs::Closing(Action action) {
    return [this, action] {
        // Closing comes first because the action may open another dialog, which a later Close
        // would take away again.
        Close();
        action();
    };
}

void EditorDialogs::AskAboutUnsavedChanges(Action save, Action discard) {
    EditorForm& form = Open("Save your changes?", 480);
    form.Note("This level has changes that are in no file yet.");
    form.Line()
        .Button("Cancel", Closing([] {}), "grey")
        .Button("Discard them", Closing(std::move(discard)), "coral")
        .Button("Save them", Closing(std::move(save)), "green");
}

void EditorDialogs::AskWhichToOpen(const LevelEditorFiles& files, TakePath open) {
    constexpr std::size_t columns = 4;
    EditorForm& form = Open("Open a level", 2200);
    form.Note(files.levelsFolder.string());
    std::vector<std::string> paths = files.GetLevelFilePaths();
    for (std::size_t i = 0; i < paths.size(); ++i) {
        if (i % columns == 0) form.Line();
        form.Button(std::filesystem::path(paths[i]).stem(), Closing([open, path = paths[i]] { open(path); }));
    }
    // Fills the last row up to four places: 6 levels get two spaces, while 8 levels, or none, get
    // no space at all.
    for (std::size_t i = paths.size(); i % columns != 0; ++i) form.Space();
}

void EditorDialogs::AskWhereToSave(const LevelEditorFiles& files, TakePath save) {
    EditorForm& form = Open("Save the level as", 600);
    Ref<Label> note = form.Note("In " + files.levelsFolder.string());
    // The setter is empty because the name is read from the entry when the button is pressed.
    Ref<TextEntry> name = form.Line("Name").Text({"", [](const std::string&) {}}).LastEntry();
    name->hint = files.GetSaveFilename();
    name->SetFocus(true);
    form.Line().Button("Cancel", Closing([] {}), "grey");
    // Files is captured by reference and has to outlive the dialog; the two labels' Refs and the
    // callback are copies.
    form.Button(
        "Save the level",
        [=, this, &files] {
            std::string typed = Trimmed(name->text);
            // A blank name falls back on the hint, which is the current filename. If no path comes
            // back, the dialog stays open and the note tells why.
            auto path = files.PathOfLevelNamed(typed.empty() ? name->hint : typed);
            if (!path) return void(note->text = "A name has no slashes, and does not begin with a dot.");
            std::error_code ignored;
            // Saving over the level's own file asks nothing. The overload with an error code does
            // not throw, and a failed check counts as no file there.
            if (std::filesystem::exists(*path, ignored) && *path != files.GetSaveFilePath())
                return AskBeforeReplacing(*path, save);
            Close();
            save(*path);
        },
        "green");
    // Finds the button by its caption, which Button gave it as its name, so both texts must change
    // together.
    name->submitted.Add(dialog->Find("Save the level")->Get<Button>().Get(), &Button::Press);
}

void EditorDialogs::AskBeforeReplacing(const std::string& path, TakePath save) {
    EditorForm& form = Open("Replace that level?", 480);
    form.Note(fmt::format("There is a level \"{}\" already.", std::filesystem::path(path).stem().string()));
    form.Line().Button("Cancel", Closing([] {}), "grey").Button("Replace it", Closing([=] { save(path); }), "coral");
}

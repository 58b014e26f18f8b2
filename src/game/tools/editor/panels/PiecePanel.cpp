/*
 * Fills the page about one piece: the first of the selection or, when nothing is selected, the
 * brush. PropertyRows draws the same rows for both, and two callbacks decide where a change goes,
 * to the selected pieces or to a changed copy of the brush. The control for a property follows
 * from the editor's settings and from the JSON type of its value. Properties that the settings do
 * not know are shown as plain text.
 */
#include "EditorPanels.h"
#include "PiecePicture.h"

namespace {
using EditableProperty = LevelEditorSettings::EditableProperty;

// The properties of one piece: the first of the selection, or the one that painting places.
struct PropertyRows {
    LevelEditor& editor;
    GridEntityData piece;
    // The caller supplies these two, so the rows need not know whether they edit the board or the
    // brush.
    std::function<void(const GridEntityPropertyData&)> set;
    std::function<void(int type)> remove;

    std::vector<std::string> ChoicesFor(const EditableProperty& property) const {
        // For this property the choices are the ids of the current board's distribution sets, so
        // they differ from board to board. Other properties use the choices in the settings.
        if (property.name != "SpawnerConfigurationSet") return property.choices;
        std::vector<std::string> sets;
        for (auto& set : editor.Grid().record.distributionSets) sets.push_back(set.id.ToText());
        return sets;
    }
    void ShowList(EditorForm& form, const EditableProperty& property, const std::string& value) const;
    void ShowControl(EditorForm& form, const EditableProperty& property, const GridEntityPropertyData& value) const;
    void Show(EditorForm& form) const;
};

// A button for each choice, green when it is in the list.  The last one stays.
void PropertyRows::ShowList(EditorForm& form, const EditableProperty& property, const std::string& value) const {
    form.Line();
    for (const std::string& choice : property.choices) {
        // Works out the list as it would be after a click. With "a,b", the button for a gives "b"
        // and the one for c gives "a,b,c". With just "a", its own button gives an empty list, and
        // the click does nothing.
        std::vector<std::string> toggled = Split(value, ",");
        bool isListed = EraseFirst(toggled, choice);
        if (!isListed) toggled.push_back(choice);
        // Copies the setter because the PropertyRows value is a temporary, gone before the click.
        // The property is a reference into the editor's settings, which have to outlive the form.
        auto toggle = [set = set, &property, toggled] {
            if (!toggled.empty()) set(property.With(fmt::format("{}", fmt::join(toggled, ","))));
        };
        form.Button(choice, toggle, isListed ? "green" : "grey");
    }
}

void PropertyRows::ShowControl(EditorForm& form, const EditableProperty& property,
                               const GridEntityPropertyData& value) const {
    auto setText = [set = set, &property](const std::string& text) { set(property.With(text)); };
    Json json = value.ValueJson();
    // A piece is at least one cell wide and high; other whole numbers may go down to 0.
    int least = value.Is(Property::Width) || value.Is(Property::Height) ? 1 : 0;
    // The order matters: a list shows just its text here, as its buttons follow in ShowList, and a
    // property with choices gets a dropdown even if its value is a number or a boolean. The JSON
    // type decides for the rest, with text as the last resort.
    if (property.isList)
        form.Caption(value.ValueText(), 560);
    else if (auto choices = ChoicesFor(property); !choices.empty())
        form.Choice(choices, {value.ValueText(), setText});
    else if (json.is_boolean())
        form.Switch({json.get<bool>(), [=](bool isOn) { setText(isOn ? "true" : "false"); }});
    else if (json.is_number_integer())
        form.Stepper({json.get<int>(), [=](int number) { setText(std::to_string(number)); }}, least, 99);
    else
        form.Text({value.ValueText(), setText});
}

void PropertyRows::Show(EditorForm& form) const {
    const auto& editable = editor.content.settings.properties;
    auto namesView = EntityViewTable::NamedBy(piece.TemplateID);
    for (const GridEntityPropertyData& value : piece.Properties) {
        auto property = std::ranges::find(editable, std::string(value.TypeName()), &EditableProperty::name);
        if (property == editable.end())
            form.Line(value.TypeName()).Caption(value.ValueText(), 560);
        else
            ShowControl(form.Line(property->caption), *property, value);
        // The property that NamedBy gives for this template has no remove button. The button must
        // be added before ShowList, which begins a new line.
        if (!namesView || !value.Is(*namesView)) form.Remove([remove = remove, value] { remove(value.type); });
        if (property != editable.end() && property->isList) ShowList(form, *property, value.ValueText());
    }

    std::vector<std::string> captions = {"Add a property..."};
    // The empty first element pairs with the prompt in captions, so a chosen index means the same
    // in both lists.
    std::vector<GridEntityPropertyData> missing = {{}};
    for (const EditableProperty& property : editable)
        if (auto value = property.With(property.value); !piece.Find(value.type)) {
            captions.push_back(property.caption);
            missing.push_back(value);
        }
    form.Line().Choice(captions, {0, [set = set, missing](int chosen) { set(missing.at(std::size_t(chosen))); }});
}
}

static void ShowBrush(EditorForm& form, LevelEditor& editor) {
    const PaletteSelectionModel& palette = editor.PaletteSelection();
    // Changes a copy of the brush and hands it back through UpdatePaletteSelection. The brush is
    // read at the click, so earlier changes are kept, and its name stays the same, by which the
    // palette frames its tile. There must be a brush, which ShowPiecePanel checks first.
    auto change = [&editor](const std::function<void(GridEntityData&)>& apply) {
        PaletteSelectionModel changed = editor.PaletteSelection();
        apply(*changed.Entity);
        editor.UpdatePaletteSelection(*changed.Entity, changed.EntityName);
    };
    GridEntityData piece = editor.PieceToPaint().value();
    form.Heading("What you paint");
    ShowPiecePicture(form.Line().PictureRoom(), piece, editor.content);
    form.Caption(palette.EntityName, 900);
    // The callbacks are copied into the controls, so it does no harm that this value ends with the
    // statement.
    PropertyRows{editor, piece,
                 [=](auto& property) { change([&](GridEntityData& piece) { SetEntityProperty(piece, property); }); },
                 [=](int type) {
                     change([&](GridEntityData& piece) {
                         std::erase_if(piece.Properties, [&](auto& property) { return property.type == type; });
                     });
                 }}
        .Show(form);
}

static void ShowOthersOnCell(EditorForm& form, LevelEditor& editor, const PlacedEntity& selected) {
    form.Heading("Also on this cell");
    for (const PlacedEntity& other : editor.Grid().Entities())
        if (other.id != selected.id && other.Covers(selected.GridIndices.front())) {
            ShowPiecePicture(form.Line().PictureRoom(), other, editor.content);
            // Copies the id, since the reference to the piece may not last until the click.
            form.Button(editor.content.library.NameOf(other), [&editor, id = other.id] { editor.SetSelection({id}); });
        }
}

static void ShowSelection(EditorForm& form, LevelEditor& editor, const std::function<void(std::string)>& complain) {
    const auto& selection = editor.Selection();
    // The selection must not be empty and its first id must be on the current board;
    // ShowPiecePanel makes sure of the former.
    const PlacedEntity& first = *editor.Grid().Find(selection.front());
    form.Heading(selection.size() == 1 ? "Selected" : fmt::format("{} selected", selection.size()));
    ShowPiecePicture(form.Line().PictureRoom(), first, editor.content);
    form.Caption(editor.content.library.NameOf(first), 900);
    if (selection.size() > 1) form.Note("A change applies to all selected pieces of this kind.");
    PropertyRows{editor, first,
                 [&editor, complain](auto& property) {
                     // A false result means the change was refused, which is then reported to the
                     // designer.
                     if (!editor.SetPropertyOfSelection(property))
                         complain("At that size it would stick out of the board.");
                 },
                 [&editor](int type) { editor.RemovePropertyOfSelection(type); }}
        .Show(form);
    form.Line()
        .Button("Deselect", [&editor] { editor.HandleClearSelectionPressed(); })
        .Button(editor.HiddenEntities().contains(first.id) ? "Show" : "Hide",
                [&editor] { editor.HandleToggleVisibilityPressed(); })
        .Button("Delete", [&editor] { editor.HandleDeletePressed(); }, "coral");
    // With several pieces selected, there is no single cell to list the others for.
    if (selection.size() == 1) ShowOthersOnCell(form, editor, first);
}

void ShowPiecePanel(EditorForm& form, LevelEditor& editor, const std::function<void(std::string)>& complain) {
    // A selection goes before the brush, so the brush's properties come back once nothing is
    // selected.
    if (!editor.Selection().empty())
        ShowSelection(form, editor, complain);
    else if (editor.PaletteSelection().Entity)
        ShowBrush(form, editor);
    else
        form.Note("Select a piece on the board, or choose one in the palette, to see its properties.");
    // This row is added under any of the three cases above, so hidden pieces can be brought back
    // without selecting them.
    if (auto hidden = editor.HiddenEntities().size())
        form.Line().Button(fmt::format("Show all hidden pieces ({})", hidden), [&editor] { editor.ShowAllEntities(); });
}

/*
 * Lays out the current grid's token sets and spawner weights as form rows and sends each change
 * back through the editor. ShowRefillPanel() goes through the sets by index and hands that index
 * down to the functions that draw the rows. The rows' callbacks keep indices or ids instead of
 * references into the level, and look the data up again when an edit is made. The order of the
 * rows is therefore the order of the vectors in the record.
 */
#include "EditorPanels.h"
#include "PiecePicture.h"

// Works only where a local index called "set" is in reach. The at() calls throw on an index that
// is past the end.
#define SET_FIELD(path) LEVEL_FIELD(CurrentGrid().record.distributionSets.at(set).path)

// Looks the set up inside the edit, so the change goes to the level that Edit() hands over and not
// to a reference taken when the form was built.
static void EditSet(LevelEditor& editor, std::size_t set,
                    const std::function<void(GridEntityDistributionSetModel&)>& change) {
    editor.Edit([&](LevelData& level) { change(level.CurrentGrid().record.distributionSets.at(set)); });
}

// The entries of the palette that can drop in: one cell large, falling, and of a definite colour.
static void ShowSpawnableChoice(EditorForm& form, const LevelEditorContent& content, const std::string& caption,
                                const std::function<void(GridEntityData)>& take) {
    // Both lists begin with an entry for the caption, so one index fits both: the first accepted
    // piece is at 1 in each.
    std::vector<std::string> names = {caption};
    std::vector<GridEntityData> pieces = {{}};
    for (auto* entry : content.library.AllEntries()) {
        GridEntityData piece = entry->ToEntityData();
        auto* definition = content.match->library.TryGet(entry->id);
        bool isRandom = std::ranges::any_of(piece.Properties, [](auto& each) { return each.ValueText() == "Random"; });
        // The test for a missing definition has to come first, because the next one reads through
        // the pointer. The layer is compared with that of "Token", which keeps out pieces that lie
        // above or below the falling ones.
        if (!definition || !definition->ids.Has(GridEntityRuleID::FallsWithGravity) || isRandom
            || ShapeOf(piece, {}).size() > 1 || content.layers.TryGet(entry->id) != content.layers.TryGet("Token"))
            continue;
        names.push_back(entry->name);
        pieces.push_back(std::move(piece));
    }
    // Captures by value: the list and the callback are copied into the lambda, which can be called
    // after this function has returned.
    form.Choice(names, {0, [=](int chosen) { take(pieces.at(std::size_t(chosen))); }});
}

static void ShowRandomItems(EditorForm& form, LevelEditor& editor, std::size_t set) {
    const auto& items = editor.Grid().record.distributionSets[set].randomItems;
    // The headings have to stay in the order of the fields in each row below: picture, weight,
    // then the limits for the board, for all and for a move.
    form.Line()
        .Caption("", 108)
        .Caption("Weight", 222)
        .Caption("At most\non board", 222)
        .Caption("At most\nin all", 222);
    form.Caption("At most\na move", 222);
    for (std::size_t i = 0; i < items.size(); ++i) {
        ShowPiecePicture(form.Line().PictureRoom(), items[i].entity, editor.content);
        form.Number(SET_FIELD(randomItems.at(i).probability), 0, 9999)
            .Number(SET_FIELD(randomItems.at(i).maximumTokensOnBoard), 0, 999)
            .Number(SET_FIELD(randomItems.at(i).maximumTokensForDistribution), 0, 999)
            .Number(SET_FIELD(randomItems.at(i).maximumPerResolution), 0, 999)
            .Remove([&editor, set, i] {
                // Within the change, "set" is the set itself and hides the index of the same name.
                EditSet(editor, set,
                        [&](auto& set) { set.randomItems.erase(set.randomItems.begin() + std::ptrdiff_t(i)); });
            });
    }
}

static void ShowFixedItems(EditorForm& form, LevelEditor& editor, std::size_t set) {
    const auto& items = editor.Grid().record.distributionSets[set].fixedItems;
    for (std::size_t i = 0; i < items.size(); ++i) {
        // Fixed pieces are used in the order of the list, so the first row says "At first" and the
        // later ones "then".
        ShowPiecePicture(form.Line().Caption(i == 0 ? "At first" : "then", 200).PictureRoom(), items[i].entity,
                         editor.content);
        // The quantity can't go below 1 here; a fixed piece is taken out with the remove button.
        form.Stepper(SET_FIELD(fixedItems.at(i).quantity), 1, 999).Remove([&editor, set, i] {
            EditSet(editor, set, [&](auto& set) { set.fixedItems.erase(set.fixedItems.begin() + std::ptrdiff_t(i)); });
        });
    }
}

static void ShowTokenSet(EditorForm& form, LevelEditor& editor, std::size_t set) {
    Name id = editor.Grid().record.distributionSets[set].id;
    form.Heading(fmt::format("Token set \"{}\"", id));
    ShowRandomItems(form, editor, set);
    ShowFixedItems(form, editor, set);
    ShowSpawnableChoice(form.Line(), editor.content, "Add a piece...", [&editor, set](GridEntityData piece) {
        // A new piece starts with weight 1, and its limits keep the defaults of their type.
        EditSet(editor, set, [&](auto& set) { set.randomItems.push_back({.entity = piece, .probability = 1}); });
    });
    ShowSpawnableChoice(form, editor.content, "Add a fixed piece...", [&editor, set](GridEntityData piece) {
        EditSet(editor, set, [&](auto& set) { set.fixedItems.push_back({.entity = piece, .quantity = 1}); });
    });
    // The default set gets no delete button, since the record refers to it by its id. To delete
    // it, another set must be made the default first.
    if (id == editor.Grid().record.defaultDistributionSet) return;
    // Keeps the id and not the index, so the button still means the same set if the order changes.
    auto remove = [&editor, id] {
        editor.Edit([&](LevelData& level) { level.CurrentGrid().RemoveDistributionSet(id); });
    };
    form.Line().Button("Delete this set", remove, "coral");
}

#undef SET_FIELD

static void ShowSpawnerSets(EditorForm& form, LevelEditor& editor) {
    const auto& configurations = editor.Grid().record.spawnerConfigurationSets;
    for (std::size_t i = 0; i < configurations.size(); ++i) {
        form.Heading(fmt::format("Spawner set \"{}\"", configurations[i].id));
        // Only the weights can be changed here. Each is reached by two indices, the spawner set's
        // and that of the token set within it.
        for (std::size_t k = 0; k < configurations[i].distributionSets.size(); ++k)
            form.Line(fmt::format("Weight of \"{}\"", configurations[i].distributionSets[k].id))
                .Stepper(
                    LEVEL_FIELD(CurrentGrid().record.spawnerConfigurationSets.at(i).distributionSets.at(k).probability),
                    0, 9999);
    }
}

void ShowRefillPanel(EditorForm& form, LevelEditor& editor) {
    const RawGridData& grid = editor.Grid().record;
    std::vector<std::string> ids;
    for (auto& set : grid.distributionSets) ids.push_back(set.id.ToText());
    auto defaultSet = LEVEL_FIELD(CurrentGrid().record.defaultDistributionSet);
    form.Note("Each spawner on the board draws from one token set: its fixed pieces first, then by weight. A limit of "
              "0 means none.");
    // The choice works on text, so the current value is converted, while the setter is passed on
    // as it is.
    form.Line("Random cubes use").Choice(ids, FormValue<std::string>{defaultSet.value.ToText(), defaultSet.set});
    // An index into ids is also one into distributionSets, because ids was filled from it in
    // order.
    for (std::size_t set = 0; set < ids.size(); ++set) ShowTokenSet(form, editor, set);
    form.Line().Button("Add a token set",
                       [&editor] { editor.Edit([](LevelData& level) { level.CurrentGrid().AddDistributionSet(); }); });
    ShowSpawnerSets(form, editor);
}

/*
 * Loads what the editor works with through one ReadFile callback and compares it with the match
 * content. The constructor reads settings, layers and palette through ReadEditorFile, then gives
 * playback a wrapped callback that swaps in the settings' own views. Check is a separate step on
 * the finished object and collects its complaints in a sorted list.
 */
#include "LevelEditorContent.h"

#include "game/match/NameCheck.h"

// Whatever step in the try block throws a DataError, it leaves here with the file's name in front,
// so the Read callbacks need not mention it.
template<class Read> static auto ReadEditorFile(const BoardContent::ReadFile& readFile, const char* name, Read read) {
    try {
        auto text = readFile(name);
        if (!text) throw DataError("the file is missing");
        return read(ParseJson(*text));
    } catch (const DataError& error) { throw DataError(fmt::format("{}.json: {}", name, error.what())); }
}

static LevelEditorSettings ReadEditorSettings(const BoardContent::ReadFile& readFile) {
    auto settings = ReadEditorFile(readFile, LevelEditorSettings::file, [](const Json& json) {
        LevelEditorSettings settings;
        FromJson(json, settings);
        // The result is dropped; the call is there for its DataError. A preset value that does not
        // work stops the loading here, not later when a designer adds the property.
        for (auto& property : settings.properties) (void)property.With(property.value);
        return settings;
    });
    auto subObjective = std::ranges::find(settings.properties, std::string("TokenSubObjective"),
                                          &LevelEditorSettings::EditableProperty::name);
    // The second file is read only when the settings offer this property. Its subIDs go behind the
    // choices that the settings already list.
    if (subObjective != settings.properties.end())
        ReadEditorFile(readFile, "TokenSubObjectiveTypes", [&](const Json& json) {
            for (const Json& type : json.at("tokenSubObjectiveTypes"))
                subObjective->choices.push_back(type.at("subID"));
        });
    return settings;
}

// The table of views is joined from several files, and the overrides go to the end of the last.
static BoardContent::ReadFile WithViews(const BoardContent::ReadFile& readFile, const Json& overrides) {
    // The callback holds both arguments by reference, so it must not outlive them.
    return [&readFile, &overrides](const std::string& name) -> std::optional<std::string> {
        auto text = readFile(name);
        if (!text || !name.ends_with("Views")) return text;
        Json table = ParseJson(*text), views = Json::array();
        // A view that has an override of the same name is left out, whichever file it comes from,
        // so the two do not stand side by side.
        for (const Json& view : table["views"])
            if (std::ranges::none_of(overrides, [&](const Json& other) { return other.at("name") == view.at("name"); }))
                views.push_back(view);
        // One file alone takes the overrides; otherwise each would be added once for every file of
        // views. An override whose name matches no view is added as well.
        if (name == "SpecialViews") views.insert(views.end(), overrides.begin(), overrides.end());
        table["views"] = std::move(views);
        return PrintJson(table);
    };
}

// Members are initialised in the order of their declaration, so playback must stay behind
// settings, whose overridePrefabs it reads.
LevelEditorContent::LevelEditorContent(const BoardContent::ReadFile& readFile,
                                       std::shared_ptr<const MatchContent> match)
    : match(std::move(match)),
      settings(ReadEditorSettings(readFile)),
      layers(ReadEditorFile(readFile, EntityLayersData::file, [](const Json& json) { return EntityLayersData(json); })),
      library(
          ReadEditorFile(readFile, EntityLibraryData::file, [](const Json& json) { return EntityLibraryData(json); })),
      playback(WithViews(readFile, settings.overridePrefabs)) {}

// The others exist only while a move is resolved.
static bool CanBePlaced(const std::string& kind) {
    return !kind.starts_with("Volatile") && kind != "ObjectiveTokenSpawned";
}

std::vector<std::string> LevelEditorContent::Check() const {
    Complaints complaints;
    auto entries = library.AllEntries();
    for (auto& [kind, definition] : match->library.Definitions()) {
        if (!CanBePlaced(kind.ToText())) continue;
        if (!layers.TryGet(kind)) complaints.Add(EntityLayersData::file, kind.ToText() + " is in no layer");
        if (std::ranges::count(entries, kind, &EntityLibraryData::Entity::id) == 0)
            complaints.Add(EntityLibraryData::file, kind.ToText() + " is not in the palette");
    }
    for (auto& layer : layers.Layers)
        for (Name kind : layer.entries)
            if (!match->library.TryGet(kind))
                complaints.Add(EntityLayersData::file, "there is no kind of entity \"" + kind.ToText() + "\"");
    // Each palette entry is checked as the entity it would place, wrapped in an object so that
    // CheckNames can walk it like other JSON.
    for (auto* entry : entries)
        CheckNames(fmt::format("{}: {}", EntityLibraryData::file, entry->name),
                   {{"entity", ToJson(entry->ToEntityData())}}, *match, complaints);
    // Sorting makes the result independent of the order in which the loops found things.
    std::ranges::sort(complaints.all);
    return complaints.all;
}

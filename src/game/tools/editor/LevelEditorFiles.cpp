/*
 * Moves levels between the editor and their files, and keeps the path of the current one. Loading
 * parses and checks the text before the editor gets it, so a faulty file changes nothing. Saving
 * works the other way round: the file is written first and checked afterwards, so an unfinished
 * level can be saved and its complaints come back as remarks. The picture and the tutorial file
 * take their names from the level's file name.
 */
#include "LevelEditorFiles.h"

#include "base/Collation.h"
#include "engine/Pictures.h"
#include "game/match/LevelCheck.h"
#include "game/match/NameCheck.h"
#include "packages/FileManagement/FileSystem.h"

LevelEditorFiles::LevelEditorFiles(LevelEditor& editor, const std::filesystem::path& dataFolder)
    : levelsFolder((dataFolder / editor.content.settings.LevelFilesPath).lexically_normal()),
      imagesFolder((dataFolder / editor.content.settings.LevelImagesPath).lexically_normal()),
      lessonsFolder((dataFolder / "Tutorials").lexically_normal()),
      editor(editor) {}

void LevelEditorFiles::SetUpNewLevel() {
    // Without a path the next save gets a name of its own instead of overwriting the level that
    // was open before.
    currentFilePath.clear();
    editor.SetUpNewLevel();
}

// ---- Reading ----

LevelData LevelEditorFiles::ReadLevel(const std::string& text, Remarks& remarks) const {
    Json json = ParseJson(text);
    RawLevelData raw;
    auto onUnknownKey = [&](const std::string& key) {
        remarks.push_back(fmt::format("\"{}\" is no part of a level, and saving will drop it", key));
    };
    FromJson(json, raw, {.anyCase = true, .unknown = onUnknownKey});

    Complaints complaints;
    CheckNames("level", json, *editor.content.match, complaints);
    complaints.ThrowIfAny();
    (void)BuildObjectiveModel(raw.objectives, false);
    // The models are thrown away; they are built because an objective that can't be built should
    // fail here, while the old level is still open.
    for (const RawGridData& grid : raw.gameplay.data.grids) (void)BuildObjectiveModel(grid.transitionObjectives, false);

    // A file without a type of limit takes that of the level still open in the editor, so this has
    // to come before SetLevel.
    if (raw.mode.type.empty()) raw.mode.type = editor.Level().record.mode.type;
    if (raw.starValues.empty()) raw.starValues = editor.content.match->settings.scoreSettings.defaultStarValues;
    return LevelData(std::move(raw));
}

auto LevelEditorFiles::LoadLevelFile(const std::string& path) -> Outcome {
    auto text = UnencryptedFileSystem(".").LoadFile(path);
    if (!text) return std::unexpected(text.error().code.message());
    Remarks remarks;
    try {
        editor.SetLevel(ReadLevel(*text, remarks));
    } catch (const std::exception& error) { return std::unexpected(error.what()); }
    // Reached only after a successful load. A failed one keeps the old path together with the old
    // level.
    currentFilePath = path;
    return remarks;
}

// ---- Writing ----

// "objectives[1]: ..." becomes "Goal 2: ...", since the designer sees panels and not the file.
static std::string WithPanelNames(const std::string& complaint) {
    static constexpr std::pair<std::string_view, const char*> places[] = {
        {"objectives", "Goal"}, {"starValues", "Stars"}, {"gameplay.data.grids", "Board"}, {"mode", "Limit"}};
    std::size_t end = complaint.find(": ");
    for (auto [place, name] : places) {
        if (!complaint.starts_with(place) || end == complaint.npos) continue;
        // Reading one past the place is within the rules even at the end of the string, where it
        // gives a null character.
        bool isNumbered = complaint[place.size()] == '[';
        // The number is read up to the bracket and raised by one, as the panels count from 1. What
        // lies between it and the colon is dropped: "gameplay.data.grids[0].width: x" becomes
        // "Board 1: x".
        std::string number = isNumbered ? fmt::format(" {}", std::atoi(&complaint[place.size() + 1]) + 1) : "";
        return name + number + complaint.substr(end);
    }
    return complaint;
}

auto LevelEditorFiles::CheckLevel() const -> Remarks {
    const std::string file = "level";
    Complaints complaints;
    try {
        ::CheckLevel(file, editor.Level().ToRaw(), editor.content.match, complaints);
    } catch (const std::exception& error) { complaints.Add(file, error.what()); }
    // Cuts the leading "level: ", since the panel names are matched at the start of the text.
    for (std::string& complaint : complaints.all) complaint = WithPanelNames(complaint.substr((file + ": ").size()));
    if (std::string lesson = lessonsFolder / (GetSaveFilename() + ".json");
        editor.Level().record.hasTutorial && !UnencryptedFileSystem(".").FileExists(lesson))
        complaints.all.push_back(fmt::format("It has a tutorial, but there is no {}", lesson));
    return complaints.all;
}

auto LevelEditorFiles::SaveLevel(const std::string& path) -> Outcome {
    auto saved = UnencryptedFileSystem(".").SaveFile(path, SerializeLevel(editor.Level().ToRaw()));
    if (!saved) return std::unexpected(saved.error().ToText());
    // The path has to be set before the check and the picture, which both derive a file name from
    // it. After a failed write neither it nor the save point moves, so the changes still count as
    // unsaved.
    currentFilePath = path;
    editor.MarkSaved();
    Remarks remarks = CheckLevel();
    // Without a picture function this step is left out silently. A picture that fails adds a
    // remark, but the save still counts as done.
    if (takePicture && !SaveImage()) remarks.push_back("its picture could not be written to " + imagesFolder.string());
    return remarks;
}

bool LevelEditorFiles::SaveImage() const {
    std::error_code ignored;  // writing the picture fails, too
    std::filesystem::create_directories(imagesFolder, ignored);
    auto picture = takePicture();
    return picture && SavePicture(*picture, imagesFolder / (GetSaveFilename() + ".png"));
}

// ---- Names and paths ----

std::string LevelEditorFiles::GetSaveFilename() const {
    if (HasCurrentFilename()) return std::filesystem::path(currentFilePath).stem();
    DateTime now = DateTime::UtcNow();
    // The sample text serves only for its length, which cuts the time after the seconds. With 7
    // milliseconds, that moment would give the name "2024_03_05_14_07_09_007".
    std::string time = now.ToText().substr(0, std::strlen("2024-03-05T14:07:09"));
    std::ranges::replace_if(time, [](char c) { return c < '0' || c > '9'; }, '_');
    return fmt::format("{}_{:03}", time, now.ToEpochMilliseconds() % 1000);
}

std::string LevelEditorFiles::GetSaveFilePath() const {
    // The generated name consists of digits and underscores, so PathOfLevelNamed can't refuse it
    // and there is a value to take.
    return HasCurrentFilename() ? currentFilePath : *PathOfLevelNamed(GetSaveFilename());
}

std::optional<std::string> LevelEditorFiles::PathOfLevelNamed(const std::string& name) const {
    // The name has to stay a plain file in the levels folder: "", "..", ".draft" and "a/b" are all
    // refused.
    if (name.empty() || name.starts_with('.') || name.find_first_of("/\\") != name.npos) return std::nullopt;
    return levelsFolder / (name.ends_with(".json") ? name : name + ".json");
}

std::vector<std::string> LevelEditorFiles::GetLevelFilePaths() const {
    auto paths = FileSystem::GetAllFilesRecursively(levelsFolder).value_or(std::vector<std::string>());
    std::erase_if(paths, [](auto& path) { return !path.ends_with(".json") || path.ends_with("Policy.json"); });
    // Only the file name is compared, not its folder. Files with equal names keep the order in
    // which they were found.
    std::ranges::stable_sort(paths, Collation("en"), FileSystem::GetFileNameFromPath);
    return paths;
}

#pragma once
#include "LevelEditor.h"

// Opens and saves the editor's level.  A load that fails leaves the open level as it is; a save is whole or changes
// nothing, neither the file nor the current path.
class LevelEditorFiles {
public:
    using Remarks = std::vector<std::string>;
    using Outcome = std::expected<Remarks, std::string>;  // what is worth knowing after a success, or why it failed

    LevelEditorFiles(LevelEditor& editor, const std::filesystem::path& dataFolder);

    std::filesystem::path levelsFolder, imagesFolder, lessonsFolder;
    std::function<std::shared_ptr<Texture>()> takePicture;  // of the board; it may give null

    void SetUpNewLevel();
    Outcome LoadLevelFile(const std::string& path);
    Outcome SaveLevel(const std::string& path);  // with the level's complaints: unfinished work may be saved
    Remarks CheckLevel() const;

    bool HasCurrentFilename() const { return !currentFilePath.empty(); }
    std::string GetSaveFilename() const;  // without a current file, the time
    std::string GetSaveFilePath() const;
    std::optional<std::string> PathOfLevelNamed(const std::string& name) const;  // none: that is no plain file name
    std::vector<std::string> GetLevelFilePaths() const;                          // in order

private:
    LevelData ReadLevel(const std::string& text, Remarks& remarks) const;
    bool SaveImage() const;

    LevelEditor& editor;
    std::string currentFilePath;
};

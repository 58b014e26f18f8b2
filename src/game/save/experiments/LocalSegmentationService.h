#pragma once
#include "engine/Resources.h"
#include "packages/FileManagement/FileSystem.h"

struct RawExperimentData {
    std::string experimentName;
    int weight = 0;                  // below 1 it is never drawn
    std::string experimentDataFile;  // below data/
    void Describe(Fields& fields) {
        fields("experimentName", experimentName).Required();
        fields("weight", weight);
        fields("experimentDataFile", experimentDataFile).Required();
    }
};

struct RawExperimentGroupData {
    std::string groupName;
    std::vector<RawExperimentData> experiments;
    void Describe(Fields& fields) {
        fields("groupName", groupName);
        fields("experiments", experiments);
    }
};

// The A/B experiments that ship with the game, of which only the first group counts.  It draws one, and installs its
// data file in the player's folder.
class LocalSegmentationService : public Tracked {
public:
    static constexpr auto configFile = "LocalSegmentationConfig", installedFile = "localSegmentData.json";

    LocalSegmentationService(const Resources& shipped, const FileSystem& playerFiles)
        : shipped(shipped),
          playerFiles(playerFiles) {}

    void Initialise();  // a configuration that can't be read is logged
    const std::vector<RawExperimentData>& GetExperiments() const { return group.experiments; }
    std::string GetRandomExperiment() const;  // empty when none has a weight

    enum class Result {
        Applied,
        Unknown,  // there is no such experiment; the installed one was removed
        Failed    // the configuration or a file could not be read or written; all is as it was
    };
    Result ApplyExperiment(const std::string& experimentName);
    std::optional<std::string> ReadDataFile(const RawExperimentData& experiment) const;
    std::string InstalledData() const { return playerFiles.LoadFile(installedFile).value_or(""); }

private:
    Result Install(const RawExperimentData& experiment);

    const Resources& shipped;
    const FileSystem& playerFiles;
    RawExperimentGroupData group;
    bool isConfigRead = false;
};

/*
 * Records which builds wrote the save and stores each version as a record of its parts. A new
 * model starts with the running build, reading replaces that, and each write stamps the running
 * build again. A merge can only raise the minimum and the highest version.
 */
#include "SaveGameDataModel.h"

#include "game/save/models/MergeRules.h"
#include "game/save/models/StoredForms.h"

static void DescribeAppVersion(void* record, Fields& fields) {
    auto& version = *static_cast<AppVersion*>(record);
    fields("RawVersion", version.RawVersion).NullWhenEmpty();
    fields("Major", version.Major);
    fields("Minor", version.Minor);
    fields("Micro", version.Micro);
    DescribeDerived<&AppVersion::LeanVersion>(fields, "LeanVersion", version);
    DescribeDerived<&AppVersion::IsValid>(fields, "IsValid", version);
}
static constexpr StoredForm<AppVersion> versionAsRecord = {{.kind = FieldType::Record, .describe = DescribeAppVersion}};

// HighestSaveAppVersion is copied from LastSaveAppVersion, which must therefore stay declared
// before it.
SaveGameDataModel::SaveGameDataModel()
    : MinimumSupportedAppVersion(MinimumSupportedAppVersionForThisSave),
      LastSaveAppVersion(AppVersion::OfRunningGame()),
      HighestSaveAppVersion(LastSaveAppVersion) {}

void SaveGameDataModel::Describe(Fields& fields) {
    DescribeAs(fields, "MinimumSupportedAppVersion", MinimumSupportedAppVersion, versionAsRecord);
    DescribeAs(fields, "LastSaveAppVersion", LastSaveAppVersion, versionAsRecord);
    DescribeAs(fields, "HighestSaveAppVersion", HighestSaveAppVersion, versionAsRecord);
}

// Removes what the constructor put in, so that a version absent from the record is not taken for
// the running build's.
void SaveGameDataModel::BeforeReading() {
    AppVersion none;
    none.RawVersion.clear();
    MinimumSupportedAppVersion = LastSaveAppVersion = HighestSaveAppVersion = none;
}

// The last version is set first, as the highest is raised from it. If 1.38.0 writes a save whose
// highest is 1.40.0, the last becomes 1.38.0 and the highest stays.
void SaveGameDataModel::BeforeWriting() {
    LastSaveAppVersion = AppVersion::OfRunningGame();
    TakeLarger(HighestSaveAppVersion, LastSaveAppVersion);
}

MergeResult SaveGameDataModel::Merge(const SaveGameDataModel& other) {
    TakeLarger(MinimumSupportedAppVersion, other.MinimumSupportedAppVersion);
    TakeLarger(HighestSaveAppVersion, other.HighestSaveAppVersion);
    return MergeResult::WithMerge();
}

#include "AutofillDataProvider.h"

#include <filesystem>

static constexpr auto autofillPath = "Local/RealWorldPrizeEventPlayerDetailsAutofillData";

AutofillDataProvider::AutofillDataProvider(std::string persistentFolder) : files(std::move(persistentFolder)) {
    const std::string stored = files.LoadFile(autofillPath).value_or("");
    try {
        if (!stored.empty()) FromJson(ParseJson(stored), RealWorldPrizeData);
    } catch (const DataError&) {  // whose text may quote the player's name
        Log(LogLevel::Error, "What the player last entered in a prize draw can't be read");
    }
}

// Nobody else on this machine may look into the folder, nor at the file in it.
void AutofillDataProvider::SaveChangesToDisc() {
    const auto folder = std::filesystem::path(files.GetPath(autofillPath)).parent_path();
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    std::filesystem::permissions(folder, std::filesystem::perms::owner_all, error);
    if (error) return Log(LogLevel::Error, "What the player has entered can't be kept: " + error.message());
    saver.Save(files, autofillPath, PrintJson(ToJson(RealWorldPrizeData)));
}

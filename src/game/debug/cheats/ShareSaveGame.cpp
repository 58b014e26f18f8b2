/*
 * Zips the save data into a temporary folder, hands the file to the device's sharing, and turns
 * success or failure into a line for the tester.
 */
#include "ShareSaveGame.h"

#include "engine/Engine.h"
#include "game/debug/crashes/CrashLoggingServiceIntegrator.h"
#include "packages/FileManagement/FileSystem.h"
#include "packages/FileManagement/TemporaryFolder.h"

// Throws if the file can't be written; ShareSaveGame catches that and reports the text.
static std::string WriteZip(const std::string& folder) {
    static constexpr auto name = "savefilezip.zip";
    const std::string zip = CrashLoggingServiceIntegrator::Instance()->MakeSaveDataZip();
    if (auto saved = UnencryptedFileSystem(folder).SaveFile(name, zip); !saved)
        throw std::runtime_error(saved.error().ToText());
    return folder + "/" + name;
}

Task<std::string> ShareSaveGame() {
    std::string problem;
    try {
        // Lives across the wait, so the zip is still there while the device shares it.
        TemporaryFolder folder;
        const auto shared = co_await Engine::Current().device.ShareFile(WriteZip(folder.path));
        if (shared) co_return "The save file is " + shared->string();
        // A refused share and an exception meet in the same variable, and so in the same log line
        // and answer.
        problem = shared.error();
    } catch (const std::exception& error) { problem = error.what(); }
    Log(LogLevel::Warn, "Unable to share save because of exception " + problem);
    co_return "Unable to share save: " + problem;
}

/*
 * Builds a debug page with rows for the non-empty files at the top of the player's folder. Opening
 * the page lists and sorts the paths, leaves out files without contents, and hands each remaining
 * name to AddFileView. The buttons hold a name, not contents, so what they show, copy or send is
 * read at the press.
 */
#include "engine/Engine.h"
#include "packages/DebugMenuSystem/DebugFolders.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/DebugMenuSystem/DebugReportMail.h"
#include "packages/DebugMenuSystem/DebugTexts.h"
#include "packages/FileManagement/FileSystem.h"

static UnencryptedFileSystem PlayerFiles() { return UnencryptedFileSystem(DebugFolders::Current().player); }

static std::string GetFileData(const std::string& name) {
    // After a failed read the error goes to the log and the caller gets the fixed sentence below,
    // so that sentence is what is shown, copied or sent.
    auto contents = PlayerFiles().LoadFile(name);
    if (!contents) Log(LogLevel::Error, "[PersistentFileView::GetFileData] " + contents.error().ToText());
    return contents.value_or("No data found in file.");
}

static std::string Preview(const std::string& contents) {
    // A zero byte is valid UTF-8, so it needs a test of its own beside the comparison.
    if (contents.contains('\0') || ValidUtf8(contents) != contents)
        return fmt::format("{} bytes, encrypted or binary", contents.size());
    return DebugTexts::Shortened(contents);
}

// The rows that fold one file's contents in and out.
struct PersistentFileView {
    std::string name;
    Ref<DebugMenuButton> toggle = {};
    Ref<Label> content = {};

    void ViewContent() const {
        // The label's active state is the only record of whether the contents are open, so it is
        // read before it is flipped.
        bool shows = !content->Object().IsActiveSelf();
        content->Object().SetActive(shows);
        content->text = shows ? Preview(GetFileData(name)) : "";
        toggle->SetCaption(shows ? "Hide Contents" : "Show Contents");
    }
};

// Shows, copies and mails the files that lie directly in the player's folder.
class PersistentStoragePage : public DebugMenuPage {
    void OnPageOpened() override {
        auto files = PlayerFiles().GetFilesInDirectory("");
        if (!files) return ReportUnreadableFolder(files.error());
        // The count includes empty files, which get no rows below.
        std::string count = fmt::format("{} files found in persistent storage", files->size());
        Log(LogLevel::Info, count);
        AddLabel(count);
        std::ranges::sort(*files);
        for (const std::string& path : *files)
            if (HasContents(path)) AddFileView(FileSystem::GetFileNameFromPath(path));
    }

    void ReportUnreadableFolder(const FileError& error) {
        AddLabel(error.ToText());
        Log(LogLevel::Error, "[PersistentStoragePage::GetListOfAllFilesInPersistantStorage] Failed to read from "
                             "persistant storage, unable to find files. "
                                 + error.ToText());
    }

    static bool HasContents(const std::string& path) {
        std::error_code error;
        // This overload reports failure through `error` instead of throwing, and then returns the
        // largest possible size, so the size alone would let a failed file through.
        auto size = std::filesystem::file_size(path, error);
        if (error) Log(LogLevel::Error, "[PersistentStoragePage::OnPageOpened] failed to interact with file: " + path);
        return !error && size > 0;
    }

    void AddFileView(const std::string& name) {
        // The toggle's action shares ownership of the view and so keeps it alive after this method
        // returns. Both references in it are filled in below, before a tester can press anything.
        auto view = std::make_shared<PersistentFileView>(name);
        AddHeading(name);
        BeginRow();
        view->toggle = AddButton("Show Contents", [view] { view->ViewContent(); });
        AddButton("Copy", [name] { Engine::Current().device.SetClipboard(GetFileData(name)); });
        AddButton("Send", [name] { OpenDebugReportMail(fmt::format("{} {}", ProductName, name), GetFileData(name)); });
        view->content = AddLabel("");
        view->content->style = "Code";
        view->content->size.reset();
        view->content->Object().SetActive(false);
    }
};
DEBUG_PAGE(PersistentStoragePage);

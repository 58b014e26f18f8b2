// The downloads' page and popup.
#include "engine/Engine.h"
#include "engine/TextEntry.h"
#include "game/debug/overlays/QJDownloadDebug.h"
#include "game/debug/popup/DebugSections.h"
#include "packages/DLCService/DLCService.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// One download: how far it is, and what a tester may do with it.
class DLCFileScrollElement : public Component {
public:
    // AddDownloads sets both fields right after it has created the row. Update uses the service
    // without a null check, so they have to be in place before it first runs.
    Ref<DLCService> dlcService;
    std::string dlcFileId;

    void Update(float) override {
        // A file can leave the list while its row is still there. The row then keeps what it last
        // showed.
        if (!dlcService->DLCFileExists(dlcFileId)) return;
        const DLCFileState state = dlcService->GetDLCFileState(dlcFileId);
        const DLCFileError error = dlcService->GetDLCFileError(dlcFileId);
        // Relies on the order of the enumerators: the states from ReadyToInstall to Installed
        // count as fully downloaded, and the service isn't asked for their progress.
        const bool isWhole = state >= DLCFileState::ReadyToInstall && state <= DLCFileState::Installed;
        const float progress = isWhole ? 1 : dlcService->TryGetDownloadProgressForFile(dlcFileId).value_or(0);
        // A failed file gets a full bar, so that the red can be seen even at 0 %. The text below
        // still gives the real progress.
        bar->fill = state == DLCFileState::CriticalError ? 1 : progress;
        bar->color = state == DLCFileState::CriticalError ? Color{230, 60, 50, 255}
                     : state == DLCFileState::Installed   ? Color{80, 190, 80, 255}
                                                          : Color{250, 190, 40, 255};
        nameLabel->text = dlcService->GetDLCFileName(dlcFileId);
        // An error takes the place of the state in the text. The percentage is rounded down before
        // it is formatted, so 0.999 reads 99 % and 100 % appears only for a whole file.
        stateLabel->text =
            fmt::format("{}, {:.0f} %, {} Kb, priority {}",
                        error == DLCFileError::None ? fmt::format("{}", state) : fmt::format("{}", error),
                        std::floor(progress * 100), dlcService->GetDLCFileDownloadSize(dlcFileId) / 1024,
                        dlcService->GetDLCFileDownloadPriority(dlcFileId));
    }

    // The strings are the names by which the fields and operations are bound, so they are separate
    // from the C++ names and have to be kept when a member is renamed.
    void Describe(Fields& fields) override {
        fields("name", nameLabel).Required();
        fields("state", stateLabel).Required();
        fields("bar", bar).Required();
        fields.Operation("SetPriority", &DLCFileScrollElement::SetPriority).Required();
        fields.Operation("OnResetErrorStateButtonPressed", &DLCFileScrollElement::OnResetErrorStateButtonPressed)
            .Required();
        fields.Operation("OnUninstallButtonPressed", &DLCFileScrollElement::OnUninstallButtonPressed).Required();
    }

private:
    void SetPriority(std::string text) {
        // Text that doesn't start with a number gives 0, and anything behind a number is ignored:
        // "2.5x" sets 2.5.
        dlcService->SetDLCFileDownloadPriority(dlcFileId, std::strtof(text.c_str(), nullptr));
    }
    void OnResetErrorStateButtonPressed() { dlcService->ResetDLCFileErrorState(dlcFileId); }
    void OnUninstallButtonPressed() { dlcService->RequestDLCFileUninstall(dlcFileId); }

    Ref<Label> nameLabel, stateLabel;
    Ref<Image> bar;
};
// Registers the class under its name during static initialisation. The comma expression exists to
// give the constant a value.
static const bool isDLCFileScrollElement =
    (Types::All().Add<DLCFileScrollElement>("Vantrel.Debug.DLCFileScrollElement"), true);

static std::string Totals(const DLCService& service) {
    std::string text = fmt::format("Total files: {}, {} Kb", service.GetAllDLCFileIds().size(),
                                   service.GetDownloadSizeOfAllDLCFiles() / 1024);
    // A state without files gets no line. With five files, three Installed and two Downloading,
    // the text has the total and two more lines.
    for (DLCFileState state : {DLCFileState::ReadyToDownload, DLCFileState::Downloading, DLCFileState::ReadyToInstall,
                               DLCFileState::Installing, DLCFileState::Installed, DLCFileState::CriticalError})
        if (std::size_t count = service.GetAllDLCFileIds({.state = state}).size())
            text += fmt::format("\n{}: {}, {} Kb", state, count,
                                service.GetDownloadSizeOfAllDLCFiles({.state = state}) / 1024);
    return text;
}

static std::string AboutManifest(const DLCService& service) {
    // The message is used only if the last refresh failed; otherwise the line reads "none".
    const auto& refresh = service.gameContentStatus.lastRemoteRefreshResult;
    return fmt::format("Version: {}\nSource: {}\nStatus Code: {}\nError Message: {}",
                       service.gameContentRequest.version, service.gameContentStatus.manifestSource, refresh.StatusCode,
                       refresh.WasError ? refresh.ErrorMessage : "none");
}

static void ShowDownloadOrder(bool isShown) {
    // Removes an overlay that is already there in either case, so switching on never stacks a
    // second one over the first.
    if (auto overlay = Engine::Current().Root().GetInChildren<QJDownloadDebug>()) overlay->Object().Destroy();
    if (isShown) LoadObject(QJDownloadDebug::path);
}

// Every download, whether it is there, on its way or only listed.
static void AddDownloads(DebugRows& rows) {
    Ref<DLCService> service = ServiceManager::Get<DLCService>();
    if (!service) return void(rows.AddLabel("There are no downloads yet."));
    // Both labels ask the service again as they update, so totals and manifest follow a running
    // download.
    rows.AddLiveLabel([=] { return Totals(*service); });
    rows.AddLiveLabel([=] { return AboutManifest(*service); });
    // The overlay lives outside this popup, so the toggle starts from whether one is found in the
    // scene.
    rows.AddToggle("Show what comes next", bool(Engine::Current().Root().GetInChildren<QJDownloadDebug>()),
                   ShowDownloadOrder);
    // There is no separate call to start a download here: every listed file is given priority 1.
    rows.AddButton("Download all", [=] {
        for (const std::string& id : service->GetAllDLCFileIds()) service->SetDLCFileDownloadPriority(id, 1);
    });
    rows.AddButton("Uninstall all", [=] {
        for (const std::string& id : service->GetAllDLCFileIds()) service->RequestDLCFileUninstall(id);
    });
    // The rows are made from the list as it is now. A file that is added later counts in the
    // totals but has no row until the rows are built again.
    for (const std::string& id : service->GetAllDLCFileIds()) {
        auto element = rows.AddScreen<DLCFileScrollElement>("Prefabs/UI/Popups/Debug/DLCFileScrollElement");
        element->dlcService = service;
        element->dlcFileId = id;
        element->Object().name = service->GetDLCFileName(id);
    }
}

class DLCServiceDebugMenuPage : public DebugMenuPage {
    void OnPageOpened() override {
        // Remembers the list for which the rows are made, so that Update can tell when they no
        // longer fit.
        shown = Listed();
        AddDownloads(*this);
    }
    void Update(float) override {
        // Compares ids and their order, not states. Progress needs no rebuild, because each row
        // updates itself.
        if (Listed() != shown) Refresh();
    }
    static std::vector<std::string> Listed() {
        // A missing service counts as an empty list, so the page also refreshes once the service
        // turns up with files.
        auto service = ServiceManager::Get<DLCService>();
        return service ? service->GetAllDLCFileIds() : std::vector<std::string>();
    }
    std::vector<std::string> shown;
};
DEBUG_PAGE(DLCServiceDebugMenuPage);

DEBUG_SECTION(DLC) { popup.AddPopupButton("STU DLC", AddDownloads); }

/*
 * Builds the debug page for downloadable files, in which the DLC service stays the source of what
 * is shown. AddDownloads puts summary labels and buttons for all files on top, then adds a screen
 * by its prefab path. The scroll view asks the service for the file ids in each frame, makes or
 * drops rows to match, and has the remaining rows read their state again. Button presses go
 * straight to the service, so a row keeps nothing but its file id, and the effect is seen at the
 * next update.
 */
#include "DownloadCheats.h"

#include "engine/Engine.h"
#include "engine/Template.h"
#include "engine/TextEntry.h"
#include "game/debug/overlays/QJDownloadDebug.h"
#include "packages/DLCService/DLCService.h"
#include "packages/DebugMenuSystem/DebugRows.h"

namespace {
// One download: how far it is, and what a tester may do with it.
class DLCFileScrollElement : public Component {
public:
    std::string dlcFileId;

    // Reads everything anew from the service, so it can run in each frame. dlcFileId must be set
    // before the first call.
    void Show(const DLCService& service) {
        const DLCFileState state = service.GetDLCFileState(dlcFileId);
        // This is a range over the order of the enum: a state put between ReadyToInstall and
        // Installed counts as on the device too.
        const bool isOnDevice = state >= DLCFileState::ReadyToInstall && state <= DLCFileState::Installed;
        const std::optional<float> known = service.TryGetDownloadProgressForFile(dlcFileId);
        // The reported progress counts only while downloading. The text rounds it down, so 0.996
        // reads 99% and not 100% before the file is there.
        const float progress = isOnDevice ? 1 : state == DLCFileState::Downloading ? known.value_or(0) : 0;
        const bool hasFailed = state == DLCFileState::CriticalError;
        // The bar gets the optional and not the number, because it tells an unknown progress from
        // a progress of zero.
        ShowBar(state, known);
        nameLabel->text = service.GetDLCFileName(dlcFileId);
        idLabel->text = dlcFileId;
        // Zero stands for a size not known. Others are cut to whole Kb: 1536 bytes read 1 Kb, and
        // 1000 read 0 Kb.
        const std::int64_t size = service.GetDLCFileDownloadSize(dlcFileId);
        stateLabel->text =
            fmt::format("Status: {}, Error: {}, Uninstall Requested: {}\n{:.0f}%, Size: {}, Priority: {}", state,
                        service.GetDLCFileError(dlcFileId), TrueOrFalse(service.IsDLCFileUninstallRequested(dlcFileId)),
                        std::floor(progress * 100), size == 0 ? "Unknown" : fmt::format("{} Kb", size / 1024),
                        service.GetDLCFileDownloadPriority(dlcFileId));
        resetButton->interactable = hasFailed;
        uninstallButton->interactable = hasFailed || isOnDevice || state == DLCFileState::Downloading;
    }

    void Describe(Fields& fields) override {
        fields("name", nameLabel).Required();
        fields("id", idLabel).Required();
        fields("state", stateLabel).Required();
        fields("bar", bar).Required();
        fields("resetButton", resetButton).Required();
        fields("uninstallButton", uninstallButton).Required();
        fields.Operation("SetPriority", &DLCFileScrollElement::SetPriority).Required();
        fields.Operation("OnResetErrorStateButtonPressed", &DLCFileScrollElement::OnResetErrorStateButtonPressed)
            .Required();
        fields.Operation("OnUninstallButtonPressed", &DLCFileScrollElement::OnUninstallButtonPressed).Required();
    }

private:
    // A download of unknown progress fills the whole bar in magenta, so it can't be taken for one
    // stuck at zero. States without a case leave the bar empty and white.
    void ShowBar(DLCFileState state, std::optional<float> progress) {
        static constexpr Color white, yellow = {255, 235, 4, 255}, green = {0, 255, 0, 255}, red = {255, 0, 0, 255},
                                      magenta = {255, 0, 255, 255};
        switch (state) {
        case DLCFileState::Downloading:
            bar->fill = progress.value_or(1);
            bar->color = progress ? green : magenta;
            break;
        case DLCFileState::Initialise:
        case DLCFileState::ReadyToInstall:
        case DLCFileState::Installing: bar->fill = 1, bar->color = yellow; break;
        case DLCFileState::Installed: bar->fill = 1, bar->color = green; break;
        case DLCFileState::CriticalError: bar->fill = 1, bar->color = red; break;
        default: bar->fill = 0, bar->color = white;
        }
    }
    static DLCService& Service() { return *ServiceManager::Get<DLCService>(); }
    void SetPriority(std::string text) {
        // Text that does not begin with a number gives 0, so it sets the priority to 0 instead of
        // leaving it as it was.
        Service().SetDLCFileDownloadPriority(dlcFileId, std::strtof(text.c_str(), nullptr));
    }
    void OnResetErrorStateButtonPressed() { Service().ResetDLCFileErrorState(dlcFileId); }
    void OnUninstallButtonPressed() { Service().RequestDLCFileUninstall(dlcFileId); }

    Ref<Label> nameLabel, idLabel, stateLabel;
    Ref<Image> bar;
    Ref<Button> resetButton, uninstallButton;
};

// A row for each file.  They come and go with the files, a few in each frame, since there are hundreds.
class DLCFilesScrollView : public Component {
public:
    // The counter goes up only for ids without a row, so 20 new files take three frames: 8, 8 and
    // 4. Rows made here are filled in the same call by the pass below.
    void Update(float) override {
        const DLCService& service = *ServiceManager::Get<DLCService>();
        int newRows = 0;
        for (const std::string& id : service.GetAllDLCFileIds())
            if (!rows.contains(id) && ++newRows <= 8) AddRow(id, service.GetDLCFileName(id));
        // One pass both refreshes and removes: a row whose file exists is shown and kept, the
        // others have their object destroyed before the map lets go of them.
        std::erase_if(rows, [&](const auto& entry) {
            const auto& [id, row] = entry;
            if (service.DLCFileExists(id)) return row->Show(service), false;
            row->Object().Destroy();
            return true;
        });
    }
    void Describe(Fields& fields) override { fields("element", element).Required(); }

private:
    void AddRow(const std::string& id, const std::string& name) {
        Ref<DLCFileScrollElement>& row = rows[id] = element.Create(Object());
        // The id comes first of all, since Show asks the service by it later in the same update.
        row->dlcFileId = id;
        row->Object().name = name;
    }
    Template<DLCFileScrollElement> element;
    std::map<std::string, Ref<DLCFileScrollElement>> rows;
};

// The constant is there for its initializer, which registers both types by name as the program's
// statics are set up.
[[maybe_unused]] const bool areDownloadRowsKnown =
    (Types::All().Add<DLCFileScrollElement>("Vantrel.Debug.DLCFileScrollElement"),
     Types::All().Add<DLCFilesScrollView>("Vantrel.Debug.DLCFilesScrollView"), true);
}

static std::string Totals(const DLCService& service) {
    std::string text = fmt::format("Total files: {}, {} Kb", service.GetAllDLCFileIds().size(),
                                   service.GetDownloadSizeOfAllDLCFiles() / 1024);
    // States without files get no line. A file in a state not listed here, such as Initialise,
    // counts in the total alone, so the lines need not add up to it.
    for (DLCFileState state : {DLCFileState::ReadyToDownload, DLCFileState::Downloading, DLCFileState::ReadyToInstall,
                               DLCFileState::Installing, DLCFileState::Installed, DLCFileState::CriticalError})
        if (std::size_t count = service.GetAllDLCFileIds({.state = state}).size())
            text += fmt::format("\n{}: {}, {} Kb", state, count,
                                service.GetDownloadSizeOfAllDLCFiles({.state = state}) / 1024);
    return text;
}

static std::string AboutManifest(const DLCService& service) {
    const auto& refresh = service.gameContentStatus.lastRemoteRefreshResult;
    return fmt::format("Version: {}\nSource: {}\nStatus Code: {}\nWas Error: {}\nError Message: {}",
                       service.gameContentRequest.version, service.gameContentStatus.manifestSource, refresh.StatusCode,
                       TrueOrFalse(refresh.WasError), refresh.ErrorMessage);
}

static void ShowDownloadOrder(bool isShown) {
    // An overlay already there goes first in both cases, so switching on twice does not stack two
    // of them.
    if (auto overlay = Engine::Current().Root().GetInChildren<QJDownloadDebug>()) overlay->Object().Destroy();
    if (isShown) LoadObject(QJDownloadDebug::path);
}

void AddDownloads(DebugRows& rows) {
    Ref<DLCService> service = ServiceManager::Get<DLCService>();
    if (!service) return void(rows.AddLabel("There are no downloads yet."));
    rows.AddLiveLabel([=] { return Totals(*service); });
    rows.AddLiveLabel([=] { return AboutManifest(*service); });
    // The toggle starts from whether the overlay exists, so it is right when the page is opened
    // again.
    rows.AddToggle("Show what comes next", bool(Engine::Current().Root().GetInChildren<QJDownloadDebug>()),
                   ShowDownloadOrder);
    // The lambda holds its own Ref to the service, and bind_front stores a copy of it with the
    // priority, so the buttons need nothing from this call. The ids are asked for at the press,
    // which takes in files added since.
    auto setAllPriorities = [=](float priority) {
        for (const std::string& id : service->GetAllDLCFileIds()) service->SetDLCFileDownloadPriority(id, priority);
    };
    rows.AddButton("Download all", std::bind_front(setAllPriorities, 1.0f));
    rows.AddButton("All priorities back to 0", std::bind_front(setAllPriorities, 0.0f));
    // This asks for every file whatever its state, while a row's own button is disabled in some
    // states.
    rows.AddButton("Uninstall all", [=] {
        for (const std::string& id : service->GetAllDLCFileIds()) service->RequestDLCFileUninstall(id);
    });
    rows.AddScreen("Prefabs/UI/Popups/Debug/DLCFilesScrollView");
}

/*
 * Shows one of two sets of rows, chosen when the page opens by whether the service is enabled. The
 * rows of the inactive state write straight into the service's settings by reference, so there is
 * no separate step that applies them, and Start simply uses what stands there. When the service
 * stops, its event refreshes the page, which brings the setup rows back.
 */
#include "AutobotStateTracker.h"
#include "packages/Autobot/AutobotService.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/DebugMenuSystem/rows/SettingPanel.h"

// Sets the bot up and starts it; while it runs, shows its settings and stops it.
class AutobotDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        autobotService = ServiceManager::Get<AutobotService>();
        if (!autobotService || Settings().actionMap.empty()) return void(AddLabel("The Autobot is unavailable."));
        // A run can also end by itself while the page is open. The subscription is taken back in
        // OnPageClosed.
        autobotService->stopped.Add(this, &DebugMenuPage::Refresh);
        autobotService->Enabled() ? AddActiveState() : AddInactiveState();
    }
    void OnPageClosed() override {
        if (autobotService) autobotService->stopped.Remove(this, &DebugMenuPage::Refresh);
    }

    // The values are read once, while the rows are built; these labels don't follow later changes.
    void AddActiveState() {
        const AutoBotSettings& settings = Settings();
        AddLabel("Selected Map: " + settings.GetSelectedMap().id);
        AddLabel("Mode: " + std::string(ToJson(settings.mode)));
        AddLabel(fmt::format("logging Enabled: {}", TrueOrFalse(settings.shouldLog)));
        AddLabel(fmt::format("Capture Screenshots: {}", TrueOrFalse(settings.shouldCaptureScreenshots)));
        AddLabel(fmt::format("Iterations: {}", settings.setIterations));
        AddLabel(fmt::format("Start Level: {}", settings.iterationStartLevel));
        AddLabel(fmt::format("End Level: {}", settings.iterationEndLevel));
        AddLabel(fmt::format("{:.1f}s between actions", settings.delayInSecondsBetweenActions));
        AddButton("Stop", [this] { StopAutobot(); });
    }

    void AddInactiveState() {
        AutoBotSettings& settings = Settings();
        const ClientActionMap& map = settings.GetSelectedMap();
        AddHeading(map.id);
        AddLabel(map.description);
        if (settings.actionMap.size() > 1) AddMapPanel();
        AddModeList(map);
        // A map that can't change levels gets neither a range nor an iteration count.
        if (map.canUpdateLevels) AddRangePanels();
        AddPanel("Delay Between Moves", settings.delayInSecondsBetweenActions, 0.01f, 5.0f);
        AddFlag("Log", settings.shouldLog);
        AddFlag("Minimise timings", settings.minimiseTimings);
        // The function is set only outside Production; without it the toggle would have no effect.
        if (autobotService->saveScreenshot) AddFlag("Capture screenshots", settings.shouldCaptureScreenshots);
        AddButton("Start", [this] { StartAutobot(); })->MarkDangerous();  // it changes the player's level
    }

    void AddMapPanel() {
        // The value is an index into actionMap, so three maps give a range from 0 to 2.
        AddPanel("Selected Action Map", Settings().selectedActionMap, 0, int(Settings().actionMap.size()) - 1,
                 [this, shown = Settings().selectedActionMap] {
                     // The index at the time of building is captured by value. Only a real change
                     // rebuilds the page, which then shows the new map's description, modes and
                     // range.
                     if (Settings().selectedActionMap != shown) Refresh();
                 });
    }

    // The mode is the one that the list shows: at first the map's first.
    void AddModeList(const ClientActionMap& map) {
        std::vector<std::string> options;
        for (auto& [mode, action] : map.modeToActionMap) options.push_back(ToJson(mode));
        if (options.empty()) return;
        // Keeps the option's text in modeOption and parses the same text into the settings, so the
        // list and the mode can't drift apart.
        auto choose = [this](std::string option) { FromJson(Json(modeOption = option), Settings().mode); };
        // Called at once, so the mode is right even if the tester touches nothing. A choice made
        // earlier survives if this map has it too; otherwise the first option replaces it.
        choose(std::ranges::count(options, modeOption) > 0 ? modeOption : options.front());
        if (options.size() > 1)
            AddChoice("Mode", options, modeOption)->onChanged = choose;
        else
            AddLabel("Mode: " + modeOption);
    }

    // Each end of the range pushes the other one along.
    void AddRangePanels() {
        // References into the service's settings; the callbacks below capture them and so work on
        // the live values.
        int &start = Settings().iterationStartLevel, &end = Settings().iterationEndLevel;
        int last = autobotService->getlevelMax();
        AddPanel("Iterations", Settings().setIterations, 1, 1000);
        // Cleared before the start panel is built, so its callback can't reach an end panel from
        // an earlier build of the page.
        iterationEndLevel = nullptr;
        iterationStartLevel = AddPanel("StartLevel", start, 1, last, [this, &start, &end] {
            if (iterationEndLevel && end < start) iterationEndLevel->UpdateValue(float(start));
        });
        // With a range from 5 to 10, moving the start to 12 sets the end to 12. If that calls back
        // here, 12 > 12 is false, so the two panels don't chase each other.
        iterationEndLevel = AddPanel("End Level", end, 1, last, [this, &start, &end] {
            if (start > end) iterationStartLevel->UpdateValue(float(end));
        });
    }

    // Number is deduced from the setting and both limits together, so all three need the same
    // type; that is why callers cast sizes to int and write 0.01f. The setting is held by
    // reference and must outlive the panel.
    template<class Number> Ref<SettingPanel>
    AddPanel(const char* title, Number& setting, Number min, Number max, std::function<void()> afterChange = [] {}) {
        auto panel = AddScreen<SettingPanel>(SettingPanel::path);
        auto store = [&setting, afterChange](float value) {
            // The panel works in floats, and the cast drops the fraction for whole numbers. The
            // value is stored before afterChange runs, because the range callbacks compare the new
            // values.
            setting = Number(value);
            afterChange();
        };
        panel->Init(title, store, std::is_integral_v<Number>, float(setting), float(min), float(max));
        return panel;
    }

    void AddFlag(const char* caption, bool& setting) {
        AddToggle(caption, setting, [&setting](bool isOn) { setting = isOn; });
    }

    void StartAutobot() {
        // Must come before the tracker is loaded: the tracker destroys itself as soon as it finds
        // the service not enabled.
        autobotService->Start();
        CloseDebugMenu();
        LoadObject(AutobotStateTracker::path);
    }
    void StopAutobot() { autobotService->Stop(); }

    AutoBotSettings& Settings() { return autobotService->Settings(); }

    Ref<AutobotService> autobotService;
    Ref<SettingPanel> iterationStartLevel, iterationEndLevel;
    std::string modeOption;
};
DEBUG_PAGE(AutobotDebugPage);

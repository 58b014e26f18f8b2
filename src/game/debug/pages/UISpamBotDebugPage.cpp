/*
 * Takes a screenshot without the debug menu, cuts a preview of each visible button from it and
 * lists these as candidates. Starting hands the buttons that remain to UISpamTestRunner and closes
 * the menu; the results come back through a callback, which shows the menu again. The rows are
 * drawn from the candidates and results kept in the page, and each search or run replaces these.
 */
#include "engine/Engine.h"
#include "packages/DebugMenuSystem/DebugMenu.h"
#include "packages/DebugMenuSystem/DebugMenuAccessButton.h"
#include "packages/DebugMenuSystem/DebugMenuService.h"
#include "packages/DebugMenuSystem/rows/SettingPanel.h"
#include "packages/UISpamBot/UISpamTestRunner.h"

// Lists the buttons on the screen, presses those that the tester leaves in the list, and says which of them threw.
class UISpamBotDebugPage : public DebugMenuPage {
    struct Candidate {
        // Null once the tester removes the row. The entry itself stays in the vector, so the
        // indices that other rows have captured remain right.
        Ref<Button> button;
        Picture preview;
    };

    void OnPageOpened() override {
        AddSetting("Iterations", numIterations, /*isWhole=*/true, 1, 100);
        AddSetting("Action Delay", actionDelay, /*isWhole=*/false, 0.01f, 10);
        AddButton("Find buttons", [this] {
            RefreshCandidates();
            Refresh();
        });
        if (!candidates.empty())
            AddButton("Start", [this] { StartRunner(); })->MarkDangerous();  // it presses whatever there is
        for (const std::string& result : results) AddLabel(TextShaper::Literal(result));
        for (std::size_t index = 0; index < candidates.size(); ++index) AddCandidate(index);
    }

    void AddSetting(const char* title, float& setting, bool isWhole, float min, float max) {
        // The panel's callback writes through the reference long after this call returns, so
        // setting must be a field of the page and not a local.
        AddScreen<SettingPanel>(SettingPanel::path)
            ->Init(title, [&setting](float value) { setting = value; }, isWhole, setting, min, max);
    }

    void AddCandidate(std::size_t index) {
        const Candidate& candidate = candidates[index];
        if (!candidate.button) return;
        SceneObject& object = candidate.button->Object();
        Ref<SceneObject> row = AddScreen("Prefabs/Debug/ClickableCandidate");
        row->Find("label")->Get<Label>()->text = TextShaper::Literal(object.name);
        row->Find("parentLabel")->Get<Label>()->text =
            TextShaper::Literal(object.Parent() ? object.Parent()->name : "");
        ShowPreview(*row->Find("previewImage"), candidate.preview);
        row->Find("remove")->Get<Button>()->click.Add(this, [this, index] {
            candidates[index].button = nullptr;
            Refresh();
        });
    }

    static void ShowPreview(SceneObject& image, const Picture& preview) {
        // The smaller ratio fits the whole picture into the box without distortion. A 200 by 50
        // preview in a 100 by 100 box gives min(0.5, 2) = 0.5, so the image becomes 100 by 50.
        const float scale = std::min(image.width / preview.size.x, image.height / preview.size.y);
        image.width = preview.size.x * scale;
        image.height = preview.size.y * scale;
        image.Get<Image>()->sprite = std::make_shared<Picture>(preview);
    }

    // Without the debug menu, which covers the buttons.
    void RefreshCandidates() {
        results.clear();
        candidates.clear();
        Engine& engine = Engine::Current();
        SceneObject& menu = Object().GetInParents<DebugMenu>()->Object();
        // Alpha 0 hides the menu for the screenshot only. The old value is put back before the
        // return below, or a failed screenshot would leave the menu invisible.
        const float alpha = std::exchange(menu.alpha, 0.0f);
        std::shared_ptr<Texture> screen = engine.Screenshot();
        menu.alpha = alpha;
        if (!screen) return;
        for (const Ref<Button>& button : engine.Root().GetAll<Button>()) {
            // At alpha 0 the menu's own buttons are still in the tree, so they are told apart by
            // their parents.
            if (button->Object().GetInParents<DebugMenu>() || button->Object().GetInParents<DebugMenuAccessButton>())
                continue;
            const Rect canvas = engine.Root().Bounds(), area = button->Object().Bounds().Intersection(canvas);
            // Less than one canvas unit in view counts as off the screen.
            if (area.width < 1 || area.height < 1) continue;
            const float scale = float(screen->height) / canvas.height;
            // Scales canvas units to pixels and turns the y axis round. With a canvas 1000 high
            // from y 0, a screenshot 2000 high and a button from y 700 to 800, the scale is 2 and
            // y becomes (1000 - 800) * 2 = 400.
            const Rect pixels = {(area.x - canvas.x) * scale, (canvas.Max().y - area.Max().y) * scale,
                                 area.width * scale, area.height * scale};
            candidates.push_back({button, CutPicture(button->Object().name, screen, pixels)});
        }
    }

    void StartRunner() {
        std::vector<Ref<Button>> buttons;
        for (const Candidate& candidate : candidates)
            if (candidate.button) buttons.push_back(candidate.button);
        // The screen may look different after the run, so Start stays away until a new search.
        candidates.clear();
        CloseDebugMenu();
        LoadScreen<UISpamTestRunner>(UISpamTestRunner::path)
            ->StartRunner(int(numIterations), actionDelay, std::move(buttons),
                          [page = Ref(this)](const UISpamTestRunner::Results& found) {
                              // The page may be gone by the time the runner ends.
                              if (page) page->ShowResults(found);
                          });
    }

    void ShowResults(const UISpamTestRunner::Results& found) {
        results.clear();
        for (const UISpamTestRunner::SpamResult& result : found)
            results.push_back(
                fmt::format("{} caused an exception {} times, starting from iteration {}. \n Exception: {}", result.id,
                            result.count, result.initialIterationCausedOn, result.exceptionCaused));
        // Without this line a run that found nothing would look like no run at all.
        if (results.empty()) results.push_back("No issues found");
        DebugMenu& menu = ServiceManager::Get<DebugMenuService>()->Menu();
        menu.Show();
        menu.OpenPage("Button presser");
    }

    // Both are floats because the setting panel hands out floats; StartRunner cuts the iterations
    // to an int.
    float numIterations = 1, actionDelay = 0.1f;
    std::vector<Candidate> candidates;
    std::vector<std::string> results;
};
DEBUG_PAGE(UISpamBotDebugPage);

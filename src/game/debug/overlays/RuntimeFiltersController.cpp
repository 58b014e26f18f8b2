/*
 * Turns a chosen colour filter mode into numbers in the engine's filter slot. The table is read
 * from the settings once, at creation, and is keyed by the mode's printed name, so choosing a mode
 * is a lookup by text. Describe binds the scene objects and the operations under their names.
 */
#include "RuntimeFiltersController.h"

#include "engine/Engine.h"
#include "packages/BuildManager/Settings.h"

namespace {
struct RuntimeFilterSettings {
    struct ColourFilter {
        std::string name;
        std::vector<float> colors;
        void Describe(Fields& fields) {
            fields("name", name).Required();
            fields("colors", colors).Required();
        }
    };
    std::vector<ColourFilter> filters;
    void Describe(Fields& fields) { fields("filters", filters).Required(); }
};
}

void RuntimeFiltersController::Created() {
    const auto settings =
        ReadSettings<RuntimeFilterSettings>(Engine::Current().resources, "Settings/RuntimeFilterSettings");
    // A name that occurs twice keeps the colours of its last entry.
    for (const auto& filter : settings.filters) colors[filter.name] = filter.colors;
    HideTestImage();
}

void RuntimeFiltersController::SetFilter(ColourFilterMode mode) {
    currentFilterMode = mode;
    auto& filter = Engine::Current().filter;
    filter.reset();
    // The filter was reset above, so a mode without an entry leaves it off.
    const auto found = colors.find(fmt::format("{}", mode));
    if (found == colors.end()) return;
    filter.emplace();
    // At most nine numbers are copied: a list of 12 gives its first nine, and a list of 6 leaves
    // the last three as emplace made them.
    std::ranges::copy_n(found->second.begin(), std::min<int>(9, int(found->second.size())), filter->colors.begin());
}

void RuntimeFiltersController::SetTestImage(bool isShown) {
    testImage->SetActive(isShown);
    showTestImageButton->SetActive(!isShown);
    hideTestImageButton->SetActive(isShown);
}

void RuntimeFiltersController::Describe(Fields& fields) {
    fields("filtersMenu", filtersMenu).Required();
    fields("showTestImageButton", showTestImageButton).Required();
    fields("hideTestImageButton", hideTestImageButton).Required();
    fields("testImage", testImage).Required();
    fields.Operation("SetFilter", &RuntimeFiltersController::SetFilter).Required();
    fields.Operation("ToggleFiltersMenu", &RuntimeFiltersController::ToggleFiltersMenu).Required();
    fields.Operation("ShowTestImage", &RuntimeFiltersController::ShowTestImage).Required();
    fields.Operation("HideTestImage", &RuntimeFiltersController::HideTestImage).Required();
}

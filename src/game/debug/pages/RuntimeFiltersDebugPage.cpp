// The running game as players see it who can't tell some colours apart.
#include "engine/Engine.h"
#include "packages/BuildManager/Settings.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

namespace {
struct RuntimeFilterSettings {
    struct ColourFilter {
        std::string name;
        std::vector<float> colors;  // as a Filter has them
        void Describe(Fields& fields) {
            fields("name", name).Required();
            fields("colors", colors).Required();
        }
    };
    std::vector<ColourFilter> filters;
    void Describe(Fields& fields) { fields("filters", filters).Required(); }
};
}

class RuntimeFiltersDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        Engine& engine = Engine::Current();
        AddButton("Normal vision", [&engine] { engine.filter.reset(); });
        const auto settings = ReadSettings<RuntimeFilterSettings>(engine.resources, "Settings/RuntimeFilterSettings");
        for (const auto& [name, colors] : settings.filters)
            AddButton(name, [&engine, colors] {
                engine.filter.emplace();
                std::ranges::copy_n(colors.begin(), std::min<int>(9, int(colors.size())),
                                    engine.filter->colors.begin());
            });
        AddHeading("The filter stays on when this menu is closed.");
        AddScreen("Prefabs/Debug/ColourTestImage");
    }
};
DEBUG_PAGE(RuntimeFiltersDebugPage);

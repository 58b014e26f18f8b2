#pragma once
#include "MemoryGraphingService.h"
#include "engine/Widgets.h"

// The bars of one figure, a page of them at a time.  The slider leads through the run.
class GraphUI : public Component {
public:
    static constexpr auto path = "Prefabs/Debug/MemoryGraph";

    void Init(const Tracker& shown) { tracker = &shown; }  // which outlives this
    void ToggleOpenState() { Object().SetActive(!Object().IsActiveSelf()); }
    void Update(float seconds) override;
    void Describe(Fields& fields) override;

    // "1h02m05s", without leading zeros.
    static std::string FormatOffsetAsHumanReadableString(float seconds);

private:
    struct Bar {
        Ref<SceneObject> object;
        Ref<Label> label;
    };
    void PopulateGraph();

    const Tracker* tracker = nullptr;
    std::size_t shownCount = 0;
    float shownPosition = -1;
    int valuesPerPage = 10;
    Color evenColumnColour, oddColumnColour;
    std::vector<Bar> bars;
    Ref<SceneObject> graphContentRoot, activeState, inactiveState;
    std::array<Ref<Label>, 5> yLabels;  // from the lowest value to the highest
    Ref<Slider> scrollbar;
};

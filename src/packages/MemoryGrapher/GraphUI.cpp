/*
 * Draws the values of a tracker as a page of bars, with five labels for the scale. Init has to
 * hand over the tracker first; until it holds two values, Update shows the inactive state instead.
 * After that Update compares the count and the slider with what was last drawn, and calls
 * PopulateGraph if either has changed.
 */
#include "GraphUI.h"

#include "engine/Screen.h"

void GraphUI::Describe(Fields& fields) {
    fields("valuesPerPage", valuesPerPage);
    fields("evenColumnColour", evenColumnColour);
    fields("oddColumnColour", oddColumnColour);
    fields("graphContentRoot", graphContentRoot).Required();
    fields("activeState", activeState).Required();
    fields("inactiveState", inactiveState).Required();
    static constexpr const char* names[] = {"yLabel0", "yLabel25", "yLabel50", "yLabel75", "yLabel100"};
    // The names pair with yLabels by index, so they must run from the lowest label to the highest.
    for (std::size_t i = 0; i < yLabels.size(); ++i) fields(names[i], yLabels[i]).Required();
    fields("scrollbar", scrollbar).Required();
}

void GraphUI::Update(float) {
    const bool hasGraph = tracker && tracker->trackedValues.size() > 1;
    activeState->SetActive(hasGraph);
    inactiveState->SetActive(!hasGraph);
    if (!hasGraph) return;
    // Tracker::Capture just appends, so the count is enough to notice new values. shownCount
    // starts at 0, which can't match here, so the first graph is drawn in any case.
    if (shownCount == tracker->trackedValues.size() && shownPosition == scrollbar->NormalizedValue()) return;
    shownCount = tracker->trackedValues.size();
    shownPosition = scrollbar->NormalizedValue();
    PopulateGraph();
}

void GraphUI::PopulateGraph() {
    const std::vector<TrackedValue>& values = tracker->trackedValues;
    // The range must not be empty, which Update's check for more than one value ensures.
    auto [least, most] = std::ranges::minmax(values, {}, &TrackedValue::value);
    for (std::size_t i = 0; i < yLabels.size(); ++i) {
        const double part = double(i) / double(yLabels.size() - 1);
        // With values from 100 to 300 the labels read 100, 150, 200, 250 and 300.
        yLabels[i]->text =
            fmt::format("{:.0f}{}", std::lerp(double(least.value), double(most.value), part), tracker->unit);
    }
    // With 30 values, 10 to a page and the slider at 0.5, the page starts at value 10. With fewer
    // values than a page holds the difference is negative, and max brings it back to 0.
    const int first = std::max(0, int(shownPosition * float(std::ssize(values) - valuesPerPage)));
    for (int column = 0; column < valuesPerPage; ++column) {
        // Bars are loaded when a column is first needed and used again in later drawings.
        if (column == std::ssize(bars)) {
            Ref<SceneObject> bar = LoadObject("Prefabs/Debug/MemoryGraphBar", graphContentRoot.Get());
            bars.push_back({bar, bar->GetInChildren<Label>()});
        }
        const int index = first + column;
        SceneObject& bar = *bars[std::size_t(column)].object;
        bar.SetActive(index < std::ssize(values));
        // The columns further right have no value either.
        if (!bar.IsActiveSelf()) break;
        const TrackedValue& value = values[std::size_t(index)];
        const float height = most.value == least.value  // equal values fill half of the graph
                                 ? 0.5f
                                 : float(value.value - least.value) / float(most.value - least.value);
        // Anchors are fractions of the parent: column 3 of 10 spans 0.3 to 0.4. The lowest value
        // gets a height of 0.
        bar.anchor = {{float(column) / float(valuesPerPage), 0}, {float(column + 1) / float(valuesPerPage), height}};
        // The colour follows the value's index, not its column, so a bar keeps its colour while
        // the page scrolls.
        bar.Get<Image>()->color = index % 2 == 0 ? evenColumnColour : oddColumnColour;
        bars[std::size_t(column)].label->text =
            value.eventID.empty() ? FormatOffsetAsHumanReadableString(value.timeInSeconds) : value.eventID;
    }
}

std::string GraphUI::FormatOffsetAsHumanReadableString(float seconds) {
    const int all = int(seconds);
    const std::string text =
        fmt::format("{}d{:02}h{:02}m{:02}s", all / 86400, all / 3600 % 24, all / 60 % 60, all % 60);
    // Cuts zeros and unit letters up to the first other digit: 45 seconds are first "0d00h00m45s",
    // then "45s". At zero seconds nothing is left, hence the empty result.
    const std::size_t start = text.find_first_not_of(" dhms0");
    return start == std::string::npos ? "" : text.substr(start);
}

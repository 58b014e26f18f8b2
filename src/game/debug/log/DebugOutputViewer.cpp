/*
 * Feeds logged lines to a LogPager and copies its current page into the labels. Buttons, filter
 * and new lines reach the pager through Modify, which sets a flag, and Update builds a page only
 * when that flag is set, so many changes within a frame cost one page.
 */
#include "DebugOutputViewer.h"

#include "UtilityDebugLogCommands.h"

void DebugOutputViewer::OnException(const std::string&, std::exception_ptr error) {
    const std::string text = Trimmed(throwSites.Of(error).ToText());
    // The leading line break puts the stack below its message; without a stack nothing is added,
    // not even an empty line.
    stack = text.empty() ? "" : "\n" + text;
}

void DebugOutputViewer::OnNewLog(LogLevel, const std::string& message) {
    // The exchange empties the stack, so that only one line carries it.
    Modify().Add(message + std::exchange(stack, ""));
}

LogPager& DebugOutputViewer::Modify() {
    modified = true;
    return pager;
}

void DebugOutputViewer::ChangeFilterValue(const std::string& text) {
    filter->SetText(text);
    OnFilterValueChanged(text);
}

void DebugOutputViewer::OnFilterSubmitted(std::string text) {
    // Text that is no command stays in the field as the filter.
    if (UtilityDebugLogCommands::Run(Trimmed(text), this)) ChangeFilterValue("");
}

void DebugOutputViewer::Update(float) {
    // The order of the tests matters: while the container is hidden the flag stays set, so
    // reopening it shows what arrived meanwhile.
    if (!container->IsActiveSelf() || !std::exchange(modified, false)) return;
    LogPager::Page page = pager.CurrentPage();
    logText->text = std::move(page.text);
    scrollPositionText->text = std::move(page.position);
}

void DebugOutputViewer::Describe(Fields& fields) {
    fields("WhenMaxStoredLinesExceeded", pager.WhenMaxStoredLinesExceeded);
    fields("container", container).Required();
    fields("logText", logText).Required();
    fields("scrollPositionText", scrollPositionText).Required();
    fields("filter", filter).Required();
    fields.Operation("OnPageUpPressed", &DebugOutputViewer::OnPageUpPressed).Required();
    fields.Operation("OnPageDownPressed", &DebugOutputViewer::OnPageDownPressed).Required();
    fields.Operation("OnFirstPressed", &DebugOutputViewer::OnFirstPressed).Required();
    fields.Operation("OnLastPressed", &DebugOutputViewer::OnLastPressed).Required();
    fields.Operation("OnClearPressed", &DebugOutputViewer::OnClearPressed).Required();
    fields.Operation("OnTogglePressed", &DebugOutputViewer::OnTogglePressed).Required();
    fields.Operation("OnFilterValueChanged", &DebugOutputViewer::OnFilterValueChanged).Required();
    fields.Operation("OnFilterSubmitted", &DebugOutputViewer::OnFilterSubmitted).Required();
}

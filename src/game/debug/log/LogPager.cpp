/*
 * Cuts messages into short lines, stores them, and serves pages of those that pass the filter. The
 * scroll position counts in filteredLines, which in turn holds indexes into lines. Whatever
 * changes the lines or the filter must therefore set isFilterStale, and UpdateFilter must run
 * before those indexes are used.
 */
#include "LogPager.h"

// ---- Storing ----

void LogPager::Add(std::string_view message) {
    bool isFirst = true;
    for (const std::string& piece : Split(ValidUtf8(message), "\n")) {
        std::string_view rest = piece;
        // The body runs at least once, so an empty line within a message is kept. A piece of 150
        // ASCII characters becomes lines of 64, 64 and 22, the first two marked as cut.
        do {
            std::string text = Utf16Prefix(rest, maxLineLength);
            rest.remove_prefix(text.size());
            Store({.text = std::move(text), .beginsMessage = std::exchange(isFirst, false), .isCut = !rest.empty()});
        } while (!rest.empty());
    }
    // This lies past the last page until UpdateFilter limits it: 100 unfiltered lines give 100,
    // then 59, shown as "60 - 100 of 100".
    if (autoScroll) scroll = int(lines.size());
    isFilterStale = true;
}

void LogPager::Store(Line line) {
    if (lines.size() == maxStoredLines) {
        if (WhenMaxStoredLinesExceeded == ExceedStoredLinesPolicy::Reject) return;
        // Dropping 1000 lines at once spares moving the whole vector for each new line. The oldest
        // line left may be the middle of a message.
        lines.erase(lines.begin(), lines.begin() + discardOldestStep);
    }
    lines.push_back(std::move(line));
}

void LogPager::Clear() {
    lines.clear();
    scroll = 0;
    autoScroll = isFilterStale = true;
}

std::string LogPager::WholeLog() const {
    std::string text;
    for (const Line& line : lines) text += line.Unwrapped();
    return text;
}

// ---- Filtering ----

void LogPager::SetFilter(std::string text) {
    filter = std::move(text);
    // autoScroll keeps its value, so while it is on, the next message moves the page to the end
    // again.
    scroll = 0;
    isFilterStale = true;
}

// A message is searched as a whole, so that a word is also found where a line was cut.
void LogPager::UpdateFilter() {
    if (!std::exchange(isFilterStale, false)) return;
    filteredLines.clear();
    filteredMatches = 0;
    std::string message;
    for (int begin = 0, end = 1, count = int(lines.size()); end <= count; ++end) {
        if (!filter.empty()) message += lines[end - 1].Unwrapped();
        // A message ends where the next line begins another, or at the last line.
        if (end < count && !lines[end].beginsMessage) continue;
        // Every string contains the empty filter, so without a filter all messages pass and none
        // needs to be joined.
        if (message.contains(filter)) {
            ++filteredMatches;
            for (int index = begin; index < end; ++index) filteredLines.push_back(index);
        }
        message.clear();
        begin = end;
    }
    scroll = std::min(scroll, LastScroll());
}

// ---- Paging; one line of the old page stays in view ----

void LogPager::PageUp() {
    UpdateFilter();
    scroll = std::max(0, scroll - (linesOnScreen - 1));
    autoScroll = false;
}

void LogPager::PageDown() {
    UpdateFilter();
    // Tested before the move: reaching the last page doesn't yet follow new messages, but pressing
    // again there does.
    autoScroll = scroll == LastScroll();
    scroll = std::min(scroll + linesOnScreen - 1, LastScroll());
}

void LogPager::First() {
    scroll = 0;
    autoScroll = false;
}

void LogPager::Last() {
    UpdateFilter();
    scroll = LastScroll();
    autoScroll = true;
}

LogPager::Page LogPager::CurrentPage() {
    UpdateFilter();
    int count = int(filteredLines.size()), end = std::min(scroll + linesOnScreen, count);
    // An empty log gives "0 - 0 of 0", because the start is limited to the count.
    Page page = {.position = fmt::format("{} - {} of {}", std::min(scroll + 1, count), end, count)};
    if (!filter.empty())
        page.position += fmt::format(" ({} match{})", filteredMatches, filteredMatches == 1 ? "" : "es");
    for (int index = scroll; index < end; ++index) {
        const Line& line = lines[filteredLines[index]];
        page.text += (line.beginsMessage ? "> " : "  ") + line.text + (line.isCut ? "...\n" : "\n");
    }
    return page;
}

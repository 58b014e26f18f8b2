#pragma once

ENUM(ExceedStoredLinesPolicy, DiscardOldest, Reject);

// Keeps log messages as short lines, and shows one page of those that pass a filter.  The page follows the newest
// message until the reader scrolls away.  Adding is cheap: the filter is applied only when a page is asked for.
class LogPager {
public:
    static constexpr int linesOnScreen = 41, maxLineLength = 64, maxStoredLines = 50000, discardOldestStep = 1000;
    ExceedStoredLinesPolicy WhenMaxStoredLinesExceeded = ExceedStoredLinesPolicy::DiscardOldest;

    void Add(std::string_view message);
    void Clear();
    void SetFilter(std::string text);  // passes the messages that contain it, in the same case
    std::string WholeLog() const;      // unfiltered, and as it was logged

    void PageUp();
    void PageDown();
    void First();
    void Last();

    struct Page {
        std::string text, position;  // "42 - 82 of 120 (7 matches)"
    };
    Page CurrentPage();

private:
    struct Line {
        std::string text;
        bool beginsMessage;
        bool isCut;  // the next line continues it
        std::string Unwrapped() const { return isCut ? text : text + "\n"; }
    };
    void Store(Line line);
    void UpdateFilter();
    int LastScroll() const { return std::max(0, int(filteredLines.size()) - linesOnScreen); }

    std::vector<Line> lines;
    std::vector<int> filteredLines;  // indexes of those
    std::string filter;
    int filteredMatches = 0, scroll = 0;
    bool autoScroll = true, isFilterStale = false;
};

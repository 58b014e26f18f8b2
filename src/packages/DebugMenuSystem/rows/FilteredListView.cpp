/*
 * Creates one button for each entry up front; a search then only shows or hides them.
 */
#include "FilteredListView.h"

#include "DebugMenuButton.h"
#include "base/Collation.h"

void FilteredListView::SetupContent(std::vector<Entry> entries) {
    std::ranges::stable_sort(entries, Collation("en"), &Entry::text);
    for (Entry& entry : entries) {
        auto link = DebugMenuButton::Create(DebugMenuButton::linkPath, entry.text, std::move(entry.action), Object());
        // The line breaks keep a one-line search from matching the end of one tag joined to the
        // start of the next.
        items.push_back({&link->Object(), FoldCase(fmt::format("{}\n{}", entry.text, fmt::join(entry.tags, "\n")))});
    }
}

void FilteredListView::FilterChanged(std::string filter) {
    filter = FoldCase(Trimmed(filter));
    // An empty filter is contained in every text, so it shows all rows.
    for (const Item& item : items) item.object->SetActive(item.searched.contains(filter));
}

void FilteredListView::Describe(Fields& fields) {
    fields.Operation("FilterChanged", &FilteredListView::FilterChanged).Required();
}

#pragma once
#include "base/Base.h"

// A collection whose entries are looked up by their current Key().  Several may have the same key.
template<class Entry> class Library {
public:
    void Add(std::shared_ptr<Entry> entry) {
        if (!ContainsValue(entry)) entries.push_back(std::move(entry));
    }
    std::shared_ptr<Entry> TryGet(const auto& key) const {  // the first one; null when there is none
        auto found = std::ranges::find_if(entries, [&](auto& entry) { return entry->Key() == key; });
        return found == entries.end() ? nullptr : *found;
    }
    bool ContainsKey(const auto& key) const { return TryGet(key) != nullptr; }
    bool ContainsValue(const std::shared_ptr<Entry>& entry) const {
        return std::ranges::find(entries, entry) != entries.end();
    }
    bool RemoveKey(const auto& key) {
        return std::erase_if(entries, [&](auto& entry) { return entry->Key() == key; }) > 0;
    }
    bool RemoveValue(const std::shared_ptr<Entry>& entry) { return std::erase(entries, entry) > 0; }
    void Clear() { entries.clear(); }

    std::size_t size() const { return entries.size(); }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }

private:
    std::vector<std::shared_ptr<Entry>> entries;
};

#pragma once
// The rules by which models merge member by member.  Each leaves a value alone that is merged with itself.
#include "base/Base.h"

template<class T> void TakeLarger(T& ours, const T& theirs) {  // of flags: set if either is
    if (ours < theirs) ours = theirs;
}

template<class Key, class T> void TakeLargerByKey(std::map<Key, T>& ours, const std::map<Key, T>& theirs) {
    for (const auto& [key, value] : theirs) TakeLarger(ours.try_emplace(key, value).first->second, value);
}

// Appends, in their order, the entries whose key is not in our list yet.
template<class T, class KeyOf = std::identity>
void AppendMissing(std::vector<T>& ours, const std::vector<T>& theirs, KeyOf keyOf = {}) {
    std::set<std::remove_cvref_t<std::invoke_result_t<KeyOf, const T&>>> keys;
    for (const T& entry : ours) keys.insert(std::invoke(keyOf, entry));
    for (const T& entry : theirs)
        if (keys.insert(std::invoke(keyOf, entry)).second) ours.push_back(entry);
}

// Entries that both lists have are merged by their own Merge, and the others are appended.
template<class T> void MergeById(std::vector<T>& ours, const std::vector<T>& theirs, std::string T::* id) {
    for (T& entry : ours)
        if (auto found = std::ranges::find(theirs, entry.*id, id); found != theirs.end()) entry.Merge(*found);
    AppendMissing(ours, theirs, id);
}

inline void MergeUnknownFields(Json& ours, const Json& theirs) {  // of a member that both have, theirs
    if (!theirs.empty()) ours.update(theirs);
}

// A save may hold any number, so a count stops at the largest.
inline void CountUp(int& count) { count += count < INT_MAX; }

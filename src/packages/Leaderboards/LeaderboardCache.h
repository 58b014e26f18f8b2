#pragma once
#include <any>

// Answers about leaderboards, kept for a limited time.  Whoever looks one up gets a copy of his own.
class LeaderboardCache {
public:
    struct Item {
        std::any answer;
        std::string scoreType;  // by which the board ranks; empty when that is not known
        DateTime expiry;
    };

    template<class T> std::optional<T> Find(const std::string& key, DateTime now) {
        auto found = items.find(key);
        if (found == items.end()) return std::nullopt;
        if (found->second.expiry <= now) {
            items.erase(found);
            return std::nullopt;
        }
        const T* answer = std::any_cast<T>(&found->second.answer);
        return answer ? std::optional(*answer) : std::nullopt;
    }
    void AddOrUpdate(const std::string& key, Item item) { items.insert_or_assign(key, std::move(item)); }
    void Remove(const std::string& key) { items.erase(key); }
    void Clear() { items.clear(); }
    void ClearRetainingScoreTypes(const std::set<std::string>& scoreTypes) {
        std::erase_if(items, [&](auto& entry) { return !scoreTypes.contains(entry.second.scoreType); });
    }
    const std::map<std::string, Item>& Items() const { return items; }

private:
    std::map<std::string, Item> items;
};

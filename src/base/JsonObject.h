#pragma once
// The members of a JSON object, in the order in which they came.  The JSON library's own ordered map copies its members
// whenever it grows and searches them one by one; this one moves them, and finds them by hash when they are many.
#include <algorithm>
#include <cstdint>
#include <functional>
#include <string_view>
#include <utility>
#include <vector>

template<class Key, class Value, class, class> class JsonObject : public std::vector<std::pair<Key, Value>> {
    using Members = std::vector<std::pair<Key, Value>>;

public:
    using key_type = Key;
    using mapped_type = Value;
    using key_compare = std::equal_to<>;
    using Members::begin, Members::end, Members::size;
    using typename Members::const_iterator, typename Members::iterator, typename Members::size_type,
        typename Members::value_type;

    JsonObject() = default;
    template<class Iterator> JsonObject(Iterator first, Iterator last) { insert(first, last); }

    iterator find(std::string_view key) { return begin() + PlaceOf(key); }
    const_iterator find(std::string_view key) const { return begin() + PlaceOf(key); }
    size_type count(std::string_view key) const { return PlaceOf(key) < size(); }
    const Value& at(std::string_view key) const { return Members::at(PlaceOf(key)).second; }
    Value& operator[](std::string_view key) { return emplace(Key(key), Value()).first->second; }

    std::pair<iterator, bool> emplace(Key key, Value value) {
        if (auto found = find(key); found != end()) return {found, false};
        this->emplace_back(std::move(key), std::move(value));
        if (size() > few) Index();
        return {end() - 1, true};
    }
    std::pair<iterator, bool> insert(value_type member) {
        return emplace(std::move(member.first), std::move(member.second));
    }
    template<class Iterator> void insert(Iterator first, Iterator last) {
        for (; first != last; ++first) emplace(first->first, first->second);
    }

    iterator erase(const_iterator first, const_iterator last) {
        slots.clear();
        return Members::erase(first, last);
    }
    iterator erase(const_iterator member) { return erase(member, member + 1); }
    size_type erase(std::string_view key) {
        auto found = find(key);
        if (found == end()) return 0;
        erase(found);
        return 1;
    }
    void clear() {
        slots.clear();
        Members::clear();
    }

    // The order of the members does not count.
    friend bool operator==(const JsonObject& a, const JsonObject& b) {
        return a.size() == b.size() && std::all_of(a.begin(), a.end(), [&](const value_type& member) {
                   auto found = b.find(member.first);
                   return found != b.end() && found->second == member.second;
               });
    }

private:
    static constexpr size_type few = 32;

    size_type PlaceOf(std::string_view key) const {
        if (slots.empty()) return std::ranges::find(*this, key, &value_type::first) - begin();
        for (auto slot = std::hash<std::string_view>()(key);; ++slot) {
            auto place = slots[slot & (slots.size() - 1)];
            if (place == 0) return size();
            if (begin()[place - 1].first == key) return place - 1;
        }
    }
    void Index() {  // the last member, or all
        size_type next = slots.empty() || slots.size() < 2 * size() ? 0 : size() - 1;
        if (next == 0) slots.assign(4 * std::bit_ceil(size()), 0);
        for (; next < size(); ++next) {
            auto slot = std::hash<std::string_view>()(begin()[next].first);
            while (slots[slot & (slots.size() - 1)]) ++slot;
            slots[slot & (slots.size() - 1)] = (std::uint32_t)next + 1;
        }
    }

    std::vector<std::uint32_t> slots;  // a hash table of places + 1; empty while the members are few
};

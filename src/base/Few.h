#pragma once
// Few<T, N>: a list of plain values that lies in its owner while it holds no more than N, so copying thousands of such
// owners costs no allocation.
#include "Fields.h"

#include <algorithm>
#include <cstring>
#include <initializer_list>
#include <type_traits>

template<class T, int N> class Few {
    static_assert(std::is_trivially_copyable_v<T>);

public:
    Few() = default;
    Few(std::initializer_list<T> items) : Few(items.begin(), items.end()) {}
    template<class Iterator> Few(Iterator first, Iterator last) {
        for (; first != last; ++first) push_back(*first);
    }
    Few(const Few& other) : count(other.count) {
        if (other.room == N)
            std::memcpy((void*)&inside, (const void*)&other.inside, sizeof inside);
        else
            std::copy_n(other.outside, count, count > N ? Reserve(count) : inside);
    }
    Few(Few&& other) noexcept { Swap(other); }
    Few& operator=(Few other) noexcept {
        Swap(other);
        return *this;
    }
    ~Few() {
        if (room > N) delete[] outside;
    }

    T* begin() { return room > N ? outside : inside; }
    T* end() { return begin() + count; }
    const T* begin() const { return room > N ? outside : inside; }
    const T* end() const { return begin() + count; }
    int size() const { return count; }
    bool empty() const { return count == 0; }
    T& operator[](int i) { return begin()[i]; }
    const T& operator[](int i) const { return begin()[i]; }
    T& front() { return *begin(); }
    const T& front() const { return *begin(); }

    void push_back(T item) { insert(count, item); }
    void insert(int place, T item) {
        if (count == room) Grow();
        std::copy_backward(begin() + place, end(), end() + 1);
        begin()[place] = item;
        ++count;
    }
    void erase(T* place) {
        std::copy(place + 1, end(), place);
        --count;
    }
    void clear() { count = 0; }

    friend bool operator==(const Few& a, const Few& b) { return std::equal(a.begin(), a.end(), b.begin(), b.end()); }

private:
    T* Reserve(int size) {
        outside = new T[size];
        room = size;
        return outside;
    }
    void Grow() {
        T* old = begin();
        T* larger = new T[2 * room];
        std::copy_n(old, count, larger);
        if (room > N) delete[] outside;
        outside = larger;
        room *= 2;
    }
    void Swap(Few& other) {
        std::byte kept[sizeof inside];
        std::memcpy(kept, (void*)&inside, sizeof inside);
        std::memcpy((void*)&inside, (void*)&other.inside, sizeof inside);
        std::memcpy((void*)&other.inside, kept, sizeof inside);
        std::swap(count, other.count);
        std::swap(room, other.room);
    }

    std::int32_t count = 0, room = N;
    union {
        T inside[N];
        T* outside = nullptr;
    };
};

template<class T, int N>
constexpr FieldType fieldType<Few<T, N>> = {.kind = FieldType::List,
                                            .item = &fieldType<T>,
                                            .clear = [](void* field) { static_cast<Few<T, N>*>(field)->clear(); },
                                            .add = [](void* field, const std::string&) -> void* {
                                                auto& list = *static_cast<Few<T, N>*>(field);
                                                list.push_back({});
                                                return &list[list.size() - 1];
                                            },
                                            .each =
                                                [](void* field, const FieldType::Visit& visit) {
                                                    for (T& item : *static_cast<Few<T, N>*>(field)) visit({}, &item);
                                                }};

#pragma once
// Ref<T>: the one pointer that does not own.  Services, scene objects and components are all held by it.
#include <cstddef>
#include <cstdint>
#include <stdexcept>
#include <string>

// Derived* converts to Base*.  Like the built-in traits below, cheaper here than <type_traits>: instantiating one of
// those makes clang 19 load all its instantiations from the precompiled header.
template<class Derived, class Base>
concept IsA = requires(Derived* derived, void (*take)(Base*)) { take(derived); };

std::string TypeNameIn(const char* prettyFunction);  // reads the class name out of "[T = Name]", for log lines

struct NullReference : std::runtime_error {
    using std::runtime_error::runtime_error;
    [[noreturn]] static void Throw(const char* prettyFunction);
};

// Whether an object still exists: its slot in a fixed table, and the generation it was given there.
// {0, 0} belongs to everything that is not Tracked, and never ends.
struct Life {
    std::uint32_t slot = 0, generation = 0;

    bool IsOver() const { return generations[slot] != generation; }
    template<class T> static Life Of(const T* target);

    static constexpr std::uint32_t most = 1 << 20;
    static std::uint32_t generations[most];  // zero pages: only what is used costs memory
};

// Base of what can be destroyed while others still refer to it: scene objects and components.
class Tracked {
public:
    Tracked(const Tracked&) = delete;
    Tracked& operator=(const Tracked&) = delete;

    // A coroutine that is a member function keeps the memory (not the life) of its object, where that allows it.
    // Release is called only after a Hold that returned true.
    virtual bool Hold() { return false; }
    virtual void Release() {}

protected:
    Tracked();
    virtual ~Tracked() { EndLife(); }
    void EndLife();  // from here on every Ref to this reads as empty

private:
    friend Life;
    Life life;
};

template<class T> Life Life::Of(const T* target) {
    const Tracked* tracked = nullptr;
    if constexpr (IsA<const T, const Tracked>)
        tracked = target;
    else if constexpr (__is_polymorphic(T) && !__is_final(T))
        tracked = dynamic_cast<const Tracked*>(target);
    return tracked ? tracked->life : Life();
}

template<class T> class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : target(target), life(Life::Of(target)) {}
    template<IsA<T> U> Ref(const Ref<U>& other) : target(other.target), life(other.life) {}

    T* Get() const { return life.IsOver() ? nullptr : target; }
    template<class U> Ref<U> As() const { return dynamic_cast<U*>(Get()); }  // empty when it is something else

    T& operator*() const {
        if (T* object = Get()) return *object;
        NullReference::Throw(__PRETTY_FUNCTION__);
    }
    T* operator->() const { return &**this; }
    explicit operator bool() const { return Get() != nullptr; }
    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }

private:
    template<class> friend class Ref;
    T* target = nullptr;
    Life life;
};

#pragma once
// Delivers signals from game code to any subscriber.  A signal is a plain record, and is matched by its exact type.
#include <typeindex>

class SignalBus : public Tracked {
public:
    template<class T> void DeclareSignal() { signals.try_emplace(typeid(T), std::make_shared<Event<const T&>>()); }

    // The handler takes the signal or nothing.  It stays for as long as its target exists.
    template<class T, class Target, class Method> void Subscribe(Target* target, Method method) {
        if (auto* event = Find<T>())
            event->Add(target, method);
        else
            RefuseSubscription(typeid(T));
    }

    // Delivered at once to the current subscribers.  An exception in a handler reaches the sender.
    template<class T> void Fire(const T& signal) {
        if (auto* event = Find<T>()) event->Raise(signal);
        OnSignalFired.Raise(typeid(T));
    }
    Event<std::type_index> OnSignalFired;  // after its own subscribers

    // The same after MarkFiringSafe; until then the signal is queued.
    template<class T> void FireSafe(T signal) {
        if (isSafeToFire) return Fire(signal);
        waiting.push_back([this, signal = std::move(signal)] { Fire(signal); });
    }
    void MarkFiringSafe();

    std::vector<std::string> DeclaredSignals() const;  // their names, sorted
    static std::string NameOf(std::type_index signal);

private:
    template<class T> Event<const T&>* Find() const {
        auto found = signals.find(typeid(T));
        return found == signals.end() ? nullptr : static_cast<Event<const T&>*>(found->second.get());
    }
    static void RefuseSubscription(const std::type_info& type);

    std::unordered_map<std::type_index, std::shared_ptr<void>> signals;
    bool isSafeToFire = false;
    std::vector<std::move_only_function<void()>> waiting;
};

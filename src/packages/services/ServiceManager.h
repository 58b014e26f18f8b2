#pragma once
// A long-lived service that is ticked once a frame.
class IService : public Tracked {
public:
    virtual void HandleUpdate(float elapsedSeconds) { (void)elapsedSeconds; }
};

// The game's services, one of each class:  ServiceManager::Get<TimeService>()->UtcNow().  It belongs to the running
// game and does not own them.
class ServiceManager {
public:
    ServiceManager();
    ~ServiceManager();

    template<class T> static void Add(T& service) {
        static_assert(!__is_abstract(T), "a service is added, and found, under its own class");
        Add(typeid(T), service, __PRETTY_FUNCTION__);
    }
    template<class T> static Ref<T> Get() {
        return static_cast<T*>(Find(typeid(T)).Get());
    }  // empty when there is none

    // Ticks the services in the order in which they were added; one that is added meanwhile begins with the next call.
    // What one throws is logged, and the others go on.
    static void Update(float elapsedSeconds);
    static void Reset();

private:
    struct Entry {
        const std::type_info* type;
        Ref<IService> service;
    };
    static void Add(const std::type_info& type, IService& service, const char* prettyFunction);
    static Ref<IService> Find(const std::type_info& type);

    std::vector<Entry> services;
};

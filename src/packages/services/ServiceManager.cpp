/*
 * Keeps the services of the current manager in a list, finds them by their class and ticks them in
 * turn. The static functions work through `current`, which the constructor sets and the destructor
 * clears; without it, Add throws, Find returns an empty Ref, and Update and Reset do nothing.
 */
#include "ServiceManager.h"

#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.Core.Services.ServiceManager");
static ServiceManager* current = nullptr;

ServiceManager::ServiceManager() { current = this; }
ServiceManager::~ServiceManager() { current = nullptr; }

void ServiceManager::Add(const std::type_info& type, IService& service, const char* prettyFunction) {
    if (!current) throw NullReference("no game is running");
    // An entry whose Ref is empty is not found, so its class can be added again.
    if (auto registered = Find(type))
        debug.Warn("Attempted to add type {0} to Services Manager but it already exists. Values Equal: {1}.",
                   TypeNameIn(prettyFunction), TrueOrFalse(registered == &service));
    else
        current->services.push_back({&type, &service});
}

Ref<IService> ServiceManager::Find(const std::type_info& type) {
    if (current)
        for (auto& entry : current->services)
            if (*entry.type == type && entry.service) return entry.service;
    return {};
}

// Each entry of the copy is looked up again just before its tick, so a service that a Reset has
// dropped meanwhile is no longer called.
void ServiceManager::Update(float elapsedSeconds) {
    if (!current) return;
    // Over a copy, since a service may add another or reset the list.
    for (const Entry& entry : std::vector(current->services))
        if (entry.service && Find(*entry.type) == entry.service)
            Guard("a service's update", [&] { entry.service->HandleUpdate(elapsedSeconds); });
}

void ServiceManager::Reset() {
    if (current) current->services.clear();
}

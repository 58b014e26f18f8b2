#pragma once
#include "base/Base.h"

// Which packs are wanted most.  A priority never falls during a run.
class PackPriorityManager : public Tracked {
public:
    struct PrioritizedPack {
        std::string Name;
        float Priority = 0;
    };
    const std::vector<PrioritizedPack>& GetPrioritizedPackList() const { return packs; }  // the highest first
    float GetPackPriority(const std::string& name) const;                                 // 0: nobody wants it

    void RaisePriorities(const std::map<std::string, float>& wanted);
    Event<> OnPackPriorityListReordered;

private:
    std::vector<PrioritizedPack> packs;
};

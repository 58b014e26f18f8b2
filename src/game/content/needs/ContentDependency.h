#pragma once
#include "base/Base.h"

class ContentCatalogManager;

// ---- What a feature needs, whatever packs there are ----

struct VirtualPackDependency {
    std::string Request;        // a pattern over pack names: "MATCH_LEVELS_*"
    float Priority = 0;         // 0 to 1, within this need
    bool IsEssential = false;   // the feature cannot do without
    bool MayComeLater = false;  // a gate waits only a moment for its download
};

// ---- The packs that meet it ----

struct PackDependency {
    std::string Name;
    float Priority = 0;
    bool MayComeLater = false;
    bool operator==(const PackDependency&) const = default;
};

struct ContentDependency {
    std::string Name;  // two results of the same name stand for the same need, and the later one counts
    std::vector<PackDependency> Packs;
    std::vector<VirtualPackDependency> MissingContentInManifest;  // the requests that no pack fits
};

class VirtualContentDependency {
public:
    explicit VirtualContentDependency(std::string name) : Name(std::move(name)) {}

    const std::string Name;
    bool AddRequest(VirtualPackDependency request);  // false, and nothing, when it has the same request already
    const std::vector<VirtualPackDependency>& Requests() const { return requests; }

    // Nothing until the catalogue is ready.
    std::optional<ContentDependency> TryResolve(const ContentCatalogManager& catalog) const;

private:
    std::vector<VirtualPackDependency> requests;
};

// How urgent a need is.
namespace QJPriorityUtils {
constexpr float Now = 1, Later = 0.6f, Eventual = 0.4f;
}

/*
 * Looks up files in a tree of virtual folders, where each folder maps names to subfolders and to
 * resources. Find wants the exact path, FindRoughly forgives case and unknown folders, and ForEach
 * walks the whole tree. The pointers that the lookups return point into the maps, so they last
 * only as long as the tree does.
 */
#include "VirtualMap.h"

std::string VirtualResourceInfo::Extension() const {
    auto dot = Name.rfind('.');
    return dot == Name.npos ? "" : Name.substr(dot + 1);
}

bool VirtualResourceInfo::CanLoadAsData() const {
    static const std::set<std::string> texts = {"txt", "json", "bytes", "xml", "csv", "yaml", "fnt", "htm", "html"};
    return Type == VirtualResourceType::ConventionalData || texts.contains(Extension());
}

void VirtualResourceInfo::Describe(Fields& fields) {
    fields("Name", Name);
    fields("FileSystemPath", FileSystemPath);
    fields("Type", Type);
    fields("Pack", Pack);
    fields("Priority", Priority);
    fields("AssetBundle", AssetBundle);
}

// Takes one folder off the front and lets that subfolder find the rest: "a/b.txt" asks the
// subfolder "a" for "b.txt".
const VirtualResourceInfo* VirtualFolderInfo::Find(const std::string& virtualPath) const {
    auto slash = virtualPath.find('/');
    if (slash == virtualPath.npos) {
        auto resource = VirtualResources.find(virtualPath);
        return resource == VirtualResources.end() ? nullptr : &resource->second;
    }
    auto folder = VirtualSubFolders.find(virtualPath.substr(0, slash));
    return folder == VirtualSubFolders.end() ? nullptr : folder->second.Find(virtualPath.substr(slash + 1));
}

static auto FindInAnyCase(const auto& named, const std::string& name) {
    return std::ranges::find_if(named, [&](auto& each) { return EqualsIgnoringCase(each.first, name); });
}

const VirtualResourceInfo* VirtualFolderInfo::FindRoughly(const std::string& path) const {
    std::vector<std::string> parts = Split(path, "/");
    // A copy, because pop_back destroys the element that back() refers to.
    const std::string file = parts.back();
    parts.pop_back();
    const VirtualFolderInfo* folder = this;
    // A part without a matching folder is skipped and the search stays where it is. With only the
    // folder "Data" here, "assets/data/x.json" skips "assets", enters "Data" and looks there for
    // "x.json".
    for (const std::string& part : parts)
        if (auto found = FindInAnyCase(folder->VirtualSubFolders, part); found != folder->VirtualSubFolders.end())
            folder = &found->second;
    auto found = FindInAnyCase(folder->VirtualResources, file);
    return found == folder->VirtualResources.end() ? nullptr : &found->second;
}

void VirtualFolderInfo::ForEach(const Visit& visit, const std::string& above) const {
    for (auto& [name, resource] : VirtualResources) visit(above + name, resource);
    for (auto& [name, folder] : VirtualSubFolders) folder.ForEach(visit, above + name + "/");
}

void VirtualFolderInfo::Describe(Fields& fields) {
    fields("VirtualSubFolders", VirtualSubFolders);
    fields("VirtualResources", VirtualResources);
}

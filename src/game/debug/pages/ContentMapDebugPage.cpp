#include "game/content/QJContentSystem.h"
#include "game/framework/Refs.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

// The tree of virtual paths: what the installed packs hold, a folder at a time.  It opens where it was left.
class ContentMapDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<QJContentSystem> content = Project().ContentSystem;
        if (!content) return void(AddLabel("There is no content yet."));
        AddLabel("Path: /" + folder);
        if (!folder.empty()) {
            AddButton("Up", [this] { Open(folder.substr(0, folder.rfind('/', folder.size() - 2) + 1)); });
            AddButton("Top", [this] { Open(""); });
        }
        std::set<std::string> folders, files;
        for (const std::string& path : content->CAS.List(folder, "")) {
            std::string name = path.substr(folder.size());
            std::size_t slash = name.find('/');
            slash == name.npos ? files.insert(name) : folders.insert(name.substr(0, slash));
        }
        for (const std::string& name : folders) AddLink(name, [this, name] { Open(folder + name + "/"); });
        for (const std::string& name : files) AddLabel(name);
    }

    void Open(std::string path) {
        folder = std::move(path);
        Refresh();
    }
    std::string folder;  // with a slash at its end; empty at the top
};
DEBUG_PAGE(ContentMapDebugPage);

#pragma once
#include "engine/TextEntry.h"

// A list of named actions in alphabetical order, below a search field that ignores case.
class FilteredListView : public Component {
public:
    static constexpr auto prefab = "Prefabs/UI/Popups/Debug/FilteredListView";

    struct Entry {
        std::string text;
        std::function<void()> action;
        std::vector<std::string> tags = {};  // by which it is found, too
    };
    void SetupContent(std::vector<Entry> entries);
    void Describe(Fields& fields) override;

private:
    void FilterChanged(std::string filter);
    struct Item {
        Ref<SceneObject> object;
        std::string searched;  // its text and tags, a line each, with case folded
    };
    std::vector<Item> items;
};

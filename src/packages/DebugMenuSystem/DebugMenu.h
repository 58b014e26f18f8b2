#pragma once
#include "DebugMenuPage.h"

class Label;
class ScrollView;

struct DebugMenuSettings {  // data/DebugMenuSettings.json
    std::vector<std::string> rootPagePrefabs;
    std::string buttonPrefab;
    void Describe(Fields& fields) {
        fields("rootPagePrefabs", rootPagePrefabs);
        fields("buttonPrefab", buttonPrefab);
    }
};

// What testers look into the running game with: a list of pages, of which one is open at a time.
class DebugMenu : public Component {
public:
    static constexpr auto prefab = "Prefabs/Debug/DebugMenu";

    void Init(const DebugMenuSettings& settings);
    void OpenPage(const std::string& id);
    void Back() { OpenPage(""); }  // to the list
    void Describe(Fields& fields) override;

private:
    std::vector<Ref<DebugMenuPage>> pages;  // by id
    Ref<ScrollView> view;
    Ref<SceneObject> buttonRoot, backButton;
    Ref<Label> title;
};

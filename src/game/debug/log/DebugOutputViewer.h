#pragma once
#include "LogPager.h"
#include "engine/TextEntry.h"
#include "packages/crashlogging/ThrowSites.h"

// The log on the screen, above every scene.  Touches on its text reach the game, so a tester can play on beneath it.
// A command of UtilityDebugLogCommands runs when its name is submitted in the filter field.
class DebugOutputViewer : public Component {
public:
    static constexpr auto prefab = "Prefabs/UI/Popups/Debug/DebugOutputViewer";

    // On the main thread, as the Console raises them.  Of an exception both come, the line last.
    void OnException(const std::string& message, std::exception_ptr error);
    void OnNewLog(LogLevel level, const std::string& message);
    std::string WholeLog() const { return pager.WholeLog(); }

    void OnClearPressed() { Modify().Clear(); }
    void SetToggled(bool isShown) { container->SetActive(isShown); }  // messages are kept while it is folded away
    void ChangeFilterValue(const std::string& text);

    void Update(float) override;
    void Describe(Fields& fields) override;

private:
    void OnPageUpPressed() { Modify().PageUp(); }
    void OnPageDownPressed() { Modify().PageDown(); }
    void OnFirstPressed() { Modify().First(); }
    void OnLastPressed() { Modify().Last(); }
    void OnTogglePressed() { SetToggled(!container->IsActiveSelf()); }
    void OnFilterValueChanged(std::string text) { Modify().SetFilter(std::move(text)); }
    void OnFilterSubmitted(std::string text);
    LogPager& Modify();

    LogPager pager;
    const ThrowSites throwSites;
    std::string stack;  // of the line that comes next
    bool modified = true;
    Ref<SceneObject> container;
    Ref<Label> logText, scrollPositionText;
    Ref<TextEntry> filter;
};

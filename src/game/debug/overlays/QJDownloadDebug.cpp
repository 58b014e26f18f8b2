#include "QJDownloadDebug.h"

#include "game/content/QJContentSystem.h"
#include "game/framework/Refs.h"

void QJDownloadDebug::Update(float) {
    constexpr int mostRows = 6;  // of each list
    Ref<QJContentSystem> content = Project().ContentSystem;
    if (!content) return;
    std::multimap<float, std::string, std::greater<>> needs;
    for (auto& [name, need] : content->DependencyPriorityManager.Dependencies()) needs.emplace(need.Priority, name);
    std::string text = "Needs";
    for (auto& [priority, name] : needs | std::views::take(mostRows)) text += fmt::format("\n{}: {}", priority, name);
    text += "\n\nPacks";
    for (auto& pack : content->PackPriorityManager.GetPrioritizedPackList() | std::views::take(mostRows))
        text += fmt::format("\n{}: {}", pack.Priority, pack.Name);
    text += "\n\nSlots";
    for (auto& slot : content->DownloadSlotManager.Slots())
        text += fmt::format("\nfrom {:.1f}: {}", slot.MinPriority, slot.Pack);
    lists->text = text;
}

/*
 * Rebuilds one text from the content system's three managers in every update, and leaves the old
 * text while there is no content system.
 */
#include "QJDownloadDebug.h"

#include "game/content/QJContentSystem.h"
#include "game/framework/Refs.h"

void QJDownloadDebug::Update(float) {
    Ref<QJContentSystem> content = Project().ContentSystem;
    if (!content) return;
    // Sorts by falling priority; a multimap, since needs of equal priority would otherwise replace
    // one another.
    std::multimap<float, std::string, std::greater<>> needs;
    for (auto& [name, need] : content->DependencyPriorityManager.Dependencies()) needs.emplace(need.Priority, name);
    std::string text = "Needs";
    for (auto& [priority, name] : needs) text += fmt::format("\n{}: {}", priority, name);
    text += "\n\nPacks";
    const PackPriorityManager& packs = content->PackPriorityManager;
    for (auto& pack : packs.GetPrioritizedPackList()) text += fmt::format("\n{}: {}", pack.Priority, pack.Name);
    text += "\n\nSlots";
    // A slot reads as number, least priority, pack and that pack's present priority, as in "0 (2):
    // name (5)". An empty slot has empty brackets at the end, and no priority is looked up for it.
    for (int index = 0; auto& slot : content->DownloadSlotManager.Slots())
        text += fmt::format("\n{} ({}): {} ({})", index++, slot.MinPriority, slot.Pack,
                            slot.Pack.empty() ? "" : fmt::format("{}", packs.GetPackPriority(slot.Pack)));
    lists->text = text;
}

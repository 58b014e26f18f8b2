/*
 * Builds one need of modest urgency for downloads in the background, from a list read at
 * construction and from the player's progress. CheckAndUpdate sets nothing until permission is
 * granted and the catalogue is ready. Both events call it, so they may come in either order. Each
 * run builds the need anew under the same name and so replaces the last.
 */
#include "QJBackgroundContentPrioritizer.h"

#include "DependencyPriorityManager.h"
#include "engine/Engine.h"
#include "game/content/downloads/ContentCatalogManager.h"

static std::vector<std::string> ReadContentPriorityList() {
    std::vector<std::string> requests;
    if (auto text = Engine::Current().resources.ReadText("BuildInfo/ContentPriorityList", ".json"))
        Guard("ContentPriorityList.json", [&] { FromJson(ParseJson(*text), requests); });
    return requests;
}

QJBackgroundContentPrioritizer::QJBackgroundContentPrioritizer(ContentCatalogManager& catalog,
                                                               DependencyPriorityManager& priorities,
                                                               const VirtualDependencyGenerators& generators)
    : catalog(catalog),
      priorities(priorities),
      generators(generators),
      shippedRequests(ReadContentPriorityList()) {
    catalog.OnCatalogReady.Add(this, &QJBackgroundContentPrioritizer::CheckAndUpdate);
}

void QJBackgroundContentPrioritizer::OnPermissionToDownloadGranted() {
    permissionToDownloadGranted = true;
    CheckAndUpdate();
}

static void AddFromMostToLeastWanted(VirtualContentDependency& need, const std::vector<std::string>& requests) {
    // The first request gets 1, and the others fall evenly toward 0.1 without reaching it: three
    // requests get 1, 0.7 and 0.4.
    for (std::size_t i = 0; i < requests.size(); ++i)
        need.AddRequest({requests[i], std::lerp(1.0f, 0.1f, float(i) / float(requests.size()))});
}

void QJBackgroundContentPrioritizer::CheckAndUpdate() {
    if (!permissionToDownloadGranted) return;
    VirtualContentDependency need("BackgroundDownloading");
    AddFromMostToLeastWanted(need, shippedRequests);
    // Starts at 1 again, so the heads of both lists are wanted equally. A request that is in both
    // keeps its priority from the shipped list, since AddRequest refuses the second.
    AddFromMostToLeastWanted(need, RequestsOfPlayersProgress());
    if (auto resolved = need.TryResolve(catalog))
        priorities.SetDependencyPriority(*resolved, QJPriorityUtils::Eventual);
}

std::vector<std::string> QJBackgroundContentPrioritizer::RequestsOfPlayersProgress() const {
    if (!generators.kitchen) return {};
    std::vector<std::string> requests = {"KITCHEN_*_THUMBS"};
    for (const std::string& option : generators.kitchen->OptionsUnlockedWithin(50))
        if (auto assets = VirtualDependencyGenerators::KitchenAssetsOf(option)) requests.push_back(*assets);
    // The widest pattern comes last and gets the lowest priority. Packs that fit both patterns
    // keep the higher one, as TryResolve takes the maximum.
    requests.insert(requests.end(), {"RECIPES_SHAREDASSETS_**", "RECIPES_**"});
    return requests;
}

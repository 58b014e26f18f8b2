/*
 * Shows the remote settings as a list of models, or one model as text with buttons to copy it and
 * to go back. ShowModels draws both pages: every change of page clears the rows and calls it again
 * with another key. It works on a copy of the store, so new settings show up after a rebuild.
 */
#include "RemoteSettingsMonitor.h"

#include "engine/Engine.h"
#include "packages/DebugMenuSystem/DebugRows.h"
#include "packages/DebugMenuSystem/DebugTexts.h"
#include "packages/RemoteSettingsService/RemoteSettingsService.h"

// Joins header and model into a single object, and asks for the model without its secrets, as the
// text can be copied out.
static std::string ModelAsText(const GameSettingsDataModel& model) {
    Json json = ToJson(model.header);
    json.update(ToJson(model, {.secrets = false}));
    return DebugTexts::Shown(json);
}

// The list of all models, or the one that was chosen from it.
static void ShowModels(DebugRows& rows, std::string chosenKey) {
    Ref<RemoteSettingsService> service = ServiceManager::Get<RemoteSettingsService>();
    const RemoteSettingsService::Store store = service->GetSettingsDataModelProviderCopy();
    // The key is taken by value, because clearing the rows may destroy the button whose handler
    // holds it. The rows are held by reference and must outlive the handlers.
    auto rebuild = [&rows](std::string key) {
        rows.ClearRows();
        ShowModels(rows, std::move(key));
    };
    rows.AddButton("Refresh", [=] {
        if (service->RefreshSettingsFromContentEngine()) rebuild(chosenKey);
    });
    // A key that isn't found leads on to the list, as when a refresh has dropped the chosen model.
    if (const SettingsBlock* chosen = store.Find(chosenKey)) {
        std::string text = ModelAsText(*chosen->model);
        rows.AddButton("Copy to clipboard", [=] { Engine::Current().device.SetClipboard(text); });
        rows.AddLink("All models", [=] { rebuild(""); });
        rows.AddLabel(text);
        return;
    }
    std::vector<FilteredListView::Entry> models;
    // The label is the class name without its qualifiers: A.B.Shop is listed as Shop.
    for (const auto& [type, model] : store.DataModels())
        models.push_back(
            {type->className.substr(type->className.rfind('.') + 1), [=, key = type->key] { rebuild(key); }});
    rows.AddList(std::move(models));
}

void AddRemoteSettingsMonitor(DebugRows& rows) { ShowModels(rows, ""); }

/*
 * Gives the command service its named commands, which change the player's state or queue automated
 * tasks. Handlers with settings read them from the JSON they are given into a small local struct.
 * Tasks are only queued here; AutoplayController plays them later, frame by frame.
 */
#include "RemoteCommands.h"

#include "MainNavigationTasks.h"
#include "game/debug/cheats/InventoryCheats.h"
#include "game/debug/cheats/TestUtils.h"
#include "game/framework/Refs.h"
#include "game/save/Player.h"
#include "packages/CommandService/WebsocketCommandService.h"

// "Coins", "Lives" and the "Stars" of the dish are set to the quantity; of any other item it is added.
static void SetCurrency(const Json& config) {
    struct CurrencyEditorCommandData {
        std::string Item;
        int Quantity = 0;
        void Describe(Fields& fields) {
            fields("Item", Item);
            fields("Quantity", Quantity);
        }
    } data;
    FromJson(config, data, {.anyCase = true});
    // "Coins" is passed on as "Coin". An item not named here is added only if the quantity is
    // above 0.
    if (data.Item == "Coins")
        SetShownQuantity("Coin", data.Quantity);
    else if (data.Item == "Lives")
        SetLivesNumber(data.Quantity);
    else if (data.Item == "Stars")
        TestUtils::GiveStars(data.Quantity);
    else if (data.Quantity > 0)
        Project().Player->Inventory.Add(data.Item, data.Quantity);
    // Runs after each request, even if it has changed nothing.
    TestUtils::ReturnHome();
}

// {"OrderedTasks": {"1": "OpenLevelTask", "2": "WaitForGameplayReadyTask"}}
static void RunCoreGameTasks(const Json& config) {
    struct MainMenuTaskConfig {
        // Optional, so that a missing list, which is an error, differs from an empty one, which
        // queues nothing. The keys are numbers, so "10" comes after "2", and gaps do no harm.
        std::optional<std::map<int, std::string>> OrderedTasks;
        void Describe(Fields& fields) { fields("OrderedTasks", OrderedTasks); }
    } tasks;
    try {
        FromJson(config, tasks, {.anyCase = true});
    } catch (const DataError& error) {
        throw DataError(fmt::format("Could not deserialize config: {}: {}", PrintJson(config), error.what()));
    }
    if (!tasks.OrderedTasks) throw DataError("no OrderedTasks");
    // The tasks go behind those already in the queue. The panel is turned on because a new
    // controller starts hidden.
    AutoplayController& controller = AutoplayController::TheOne();
    controller.SetDebugUI(true);
    for (auto& [order, name] : *tasks.OrderedTasks) {
        // An unknown name is logged and left out, and the other tasks are still queued.
        auto task = std::ranges::find(MainNavigationTasks(), name, &AutoplayTask::name);
        if (task == MainNavigationTasks().end())
            Log(LogLevel::Error, "Invalid IAutoplayTask: " + name);
        else
            controller.AddTask(*task);
    }
}

void RegisterRemoteCommands(WebsocketCommandService& service) {
    service.RegisterCommand("FullSkip", [](const Json&) { TestUtils::FullSkip(); });
    service.RegisterCommand("RunCoreGameTasks", RunCoreGameTasks);
    service.RegisterCommand("SetCurrency", SetCurrency);
    service.RegisterCommand("SkipToEndOfContent", [](const Json&) { TestUtils::BeginEndOfContentEvent(); });
}

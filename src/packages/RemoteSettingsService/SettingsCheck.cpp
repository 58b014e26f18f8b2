/*
 * Finds faults in the shipped settings and the server's blocks without ever stopping at the first.
 * CheckSettings runs one Checker over both: each block is read into its model, the model checks
 * itself, and the result goes into a store that later blocks are compared with. Exceptions become
 * complaints too, so one unreadable block doesn't hide what is wrong with the next.
 */
#include "SettingsCheck.h"

#include "RemoteSettingsService.h"

namespace {
class Checker {
public:
    explicit Checker(std::span<const SettingsModelType> types) : types(types), store(types) {}
    std::vector<std::string> complaints;

    void CheckShipped(const std::string& text) {
        Json blocks = GameSettingsGroupDataModel::Read(ParseJson(text)).DataModels;
        // Names outside the table are caught here, because the loop below goes by the table and
        // would never meet them.
        for (const auto& [className, block] : blocks.items())
            if (std::ranges::count(types, className, &SettingsModelType::className) == 0)
                Add(className, "there is no such model");
        for (const SettingsModelType& type : types)
            if (blocks.contains(type.className))
                Try(type.className, [&] { CheckBlock(type.className, type, blocks[type.className], true); });
            else
                Add(type.className, "it has no block");
    }

    void CheckServed(const std::string& key, const std::string& text) {
        const SettingsBlock* stored = store.Find(key);
        if (!stored) return Add(key, "there is no such model");
        CheckBlock(key, *stored->type, ParseJson(text), false);
    }

    void Try(const std::string& place, const std::function<void()>& check) {
        try {
            check();
        } catch (const std::exception& error) { Add(place, error.what()); }
    }

private:
    void Add(const std::string& place, const std::string& text) { complaints.push_back(place + ": " + text); }

    void CheckBlock(const std::string& place, const SettingsModelType& type, const Json& block, bool isShipped) {
        auto model = type.Read(block, [&](const std::string& path) { Add(place, "nobody reads \"" + path + '"'); });
        for (const std::string& complaint : model->Check()) Add(place, complaint);
        if (isShipped && model->header.TypeAndVersion != type.key)
            Add(place, "its \"TypeAndVersion\" must be " + type.key);
        float priority = model->header.Priority, toBeat = store.Find(type.key)->model->header.Priority;
        // With 3 in the store, a block of 3 is reported and one of 4 passes. The second test
        // matters only when the stored priority is negative: -0.5 beats -1 but is still refused.
        if (priority <= toBeat || priority < 0)
            Add(place, toBeat < 0 ? "its \"Priority\" must be 0 or more"
                                  : fmt::format("it is ignored unless its \"Priority\" is above {}", toBeat));
        store.SetDataModel({&type, std::move(model)});
    }

    std::span<const SettingsModelType> types;
    RemoteSettingsService::Store store;
};
}

std::vector<std::string> CheckSettings(std::span<const SettingsModelType> types, const std::string& shippedFile,
                                       const std::map<std::string, std::string>& servedBlocks) {
    Checker checker(types);
    // The shipped blocks must come first, since they set the priorities that the served ones have
    // to beat.
    checker.Try("the shipped settings", [&] { checker.CheckShipped(shippedFile); });
    for (const auto& [key, text] : servedBlocks) checker.Try(key, [&] { checker.CheckServed(key, text); });
    return checker.complaints;
}

/*
 * Walks a tree of settings and collects a complaint for each item id that can't be paid as
 * written. Each object is checked for one item at most, and then its members are searched in turn,
 * so nested payouts are found at any depth.
 */
#include "RewardCheck.h"

#include "ItemCurrencyId.h"

// The item that a record names, or "".  A "name" counts only beside a quantity: other records have names, too.
static std::string ItemNamedBy(const Json& record) {
    // The first match wins. The test with contains must come first, since indexing a const object
    // needs a key that exists.
    for (const char* member : {"inGameBoostID", "preGameBoostID", "currency"})
        if (record.contains(member) && record[member].is_string()) return record[member];
    for (const char* member : {"itemId", "name"})
        if (record.contains("quantity") && record.contains(member) && record[member].is_string()) return record[member];
    if (record.contains("ItemId") && record["ItemId"].is_string()) return record["ItemId"];
    return "";
}

std::vector<std::string> CheckItemIds(const Json& settings, const std::string& place,
                                      const std::function<bool(const std::string& item)>& isInCatalogue) {
    std::vector<std::string> complaints;
    if (const std::string item = settings.is_object() ? ItemNamedBy(settings) : ""; !item.empty()) {
        if (item != ItemCurrencyId::Avatar && item != ItemCurrencyId::AdReward && !isInCatalogue(item))
            complaints.push_back(fmt::format("{}: the catalogue has no item \"{}\"", place, item));
        if (ItemCurrencyId::IsInfinite(item) && settings.contains("isGift") && settings["isGift"] == true)
            complaints.push_back(fmt::format("{}: \"{}\" is a duration, and can't be a gift", place, item));
    }
    if (!settings.is_structured()) return complaints;
    // An array yields its indices as keys, so a place reads like "file/payouts/0". Plain values
    // have ended the recursion above.
    for (const auto& [key, value] : settings.items())
        for (std::string& complaint : CheckItemIds(value, place + "/" + key, isInCatalogue))
            complaints.push_back(std::move(complaint));
    return complaints;
}

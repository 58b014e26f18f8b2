/*
 * Turns the placements in the settings, where the type is text, into those that the controller
 * uses. Check and ToOfferPlacement share the same parser and the same message, so a type that
 * Check complains about is also one that gives no placement.
 */
#include "OffersSettingsModel.h"

#include <charconv>

static std::optional<PlacementType> TryParsePlacementType(const std::string& text) {
    const EnumTable& table = NamesOf(PlacementType());
    if (auto name = std::ranges::find(table.names, text); name != table.names.end())
        return PlacementType(table.values[name - table.names.begin()]);
    int number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The number must fill the whole text: "0" is taken, while "0a" and an empty text are refused.
    // The number is not compared with the table.
    if (error != std::errc() || end != text.data() + text.size()) return {};
    return PlacementType(number);
}

static std::string UnknownPlacementType(const OfferPlacementModel& model) {
    return fmt::format("{} from {} could not be parsed as a valid PlacementType", model.PlacementType, model.ProductId);
}

std::optional<OfferPlacement> OfferPlacementModel::ToOfferPlacement(const ValidationCriteriaFactory& factory) const {
    // The criteria are built just for a known type; a placement with an unknown one is logged and
    // left out, and the others are not affected.
    if (auto type = TryParsePlacementType(PlacementType))
        return OfferPlacement{*type, ProductId, AssetBundlesPackId, PrefabAssetPath,
                              factory.Create(ValidationCriteria)};
    Log(LogLevel::Error, UnknownPlacementType(*this));
    return {};
}

void OfferPlacementModel::Describe(Fields& fields) {
    fields("PlacementType", PlacementType);
    fields("ProductId", ProductId);
    fields("AssetBundlesPackId", AssetBundlesPackId);
    fields("PrefabAssetPath", PrefabAssetPath);
    fields("ValidationCriteria", ValidationCriteria);
}

std::vector<std::string> OffersSettingsModel::Check() const {
    std::vector<std::string> complaints;
    for (const OfferPlacementModel& model : OfferPlacementModels)
        if (!TryParsePlacementType(model.PlacementType)) complaints.push_back(UnknownPlacementType(model));
    return complaints;
}

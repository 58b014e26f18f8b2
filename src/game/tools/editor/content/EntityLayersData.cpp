/*
 * Reads the layers once and indexes each kind by its layer's place in the list, so later questions
 * need one lookup. The index is not rebuilt, so `Layers` must keep its order.
 */
#include "EntityLayersData.h"

void EntityLayersData::Layer::Describe(Fields& fields) {
    fields("name", name).Required();
    fields("entries", entries).Required();
    fields("savedAsTokens", savedAsTokens);
}

EntityLayersData::EntityLayersData(const Json& json) {
    if (!json.contains("layers")) throw DataError("\"layers\" is missing");
    FromJson(json["layers"], Layers);
    // Walks by reference, since the height is the layer's distance from the start of the vector:
    // the third layer gets 2.
    for (const Layer& layer : Layers)
        for (Name id : layer.entries)
            if (!indexedIDs.try_emplace(id, int(&layer - Layers.data())).second)
                throw DataError(id.ToText() + " is listed twice");
}

int EntityLayersData::HeightOf(Name templateID) const {
    auto found = indexedIDs.find(templateID);
    return found == indexedIDs.end() ? -1 : found->second;
}

auto EntityLayersData::TryGet(Name templateID) const -> const Layer* {
    int height = HeightOf(templateID);
    return height < 0 ? nullptr : &Layers[std::size_t(height)];
}

bool EntityLayersData::IsSavedAsToken(Name templateID) const {
    const Layer* layer = TryGet(templateID);
    return layer && (layer->name == "Token" || layer->savedAsTokens);
}

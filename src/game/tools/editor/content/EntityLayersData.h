#pragma once
#include "base/Name.h"

// Sorts the kinds of entities into layers, from the bottom up.  A cell holds one entity of each layer at most.
class EntityLayersData {
public:
    static constexpr auto file = "LevelEditorEntityLayers";

    struct Layer {
        std::string name;
        std::vector<Name> entries;
        bool savedAsTokens = false;  // like the layer "Token"
        void Describe(Fields& fields);
    };

    explicit EntityLayersData(const Json& json);  // throws DataError, also for a kind that is listed twice

    const Layer* TryGet(Name templateID) const;
    int HeightOf(Name templateID) const;  // the index of its layer; -1 without one
    bool InSameLayer(Name first, Name second) const { return TryGet(first) && TryGet(first) == TryGet(second); }
    bool IsSavedAsToken(Name templateID) const;

    std::vector<Layer> Layers;

private:
    std::unordered_map<Name, int> indexedIDs;
};

/*
 * Builds a GridResolver from the raw record of a board. CreateGrid runs the helpers in a fixed
 * order: spawners, listed entities, random placeholders, gaps, then Initialize and gravity. Up to
 * Initialize they all fill one local GridEntityModel, while the resolver supplies the content, the
 * layout and the distribution sets. Mistakes in the record end the building with a DataError.
 */
#include "BoardBuilder.h"

#include "BoardContent.h"
#include "game/board/rules/RuleInvocation.h"

static void PopulateEntity(GridResolver& resolver, GridEntityModel& model, const GridEntityData& data) {
    if (!resolver.content->library.TryGet(data.TemplateID))
        throw DataError("there is no \"" + data.TemplateID.ToText() + "\" in the GridEntityLibrary");
    const GridEntity& entity = model.AddEntity(resolver.CreateGridEntity(data.TemplateID, data.GridIndices));
    for (const GridEntityPropertyData& property : data.Properties) {
        model.SetProperties(entity, {&property, 1});
        // A Health of 2 or more is also kept as the InitialHealth: Health 3 sets both to 3, while
        // Health 1 sets no InitialHealth here.
        if (property.Is(Property::Health) && property.value.As<int>() >= 2)
            model.SetProperty(Property::InitialHealth, entity, property.value.As<int>());
    }
}

static void PopulateGridEntities(GridResolver& resolver, GridEntityModel& model, const RawGridData& raw) {
    for (auto* list : {&raw.tiles, &raw.tokens})
        for (const GridEntityData& entity : *list) try {
                PopulateEntity(resolver, model, entity);
            } catch (const DataError& error) {
                // The distance from the first element is the index in the record, so a mistake in
                // the third token is told as "tokens[2]: ...".
                throw DataError(fmt::format("{}[{}]: {}", list == &raw.tiles ? "tiles" : "tokens",
                                            &entity - &(*list)[0], error.what()));
            }
}

static void PopulateEmptyCellsWithGap(GridResolver& resolver, GridEntityModel& model) {
    static const Name boardTile = "BoardTile";
    // Only a BoardTile makes a cell part of the board; a cell with some other entity but no tile
    // still gets a gap. The recorded tiles must therefore be placed before this runs, or the whole
    // board would be filled with gaps.
    for (GridIndex cell : resolver.Layout.GridIndices())
        if (!model.FindAt(cell, boardTile)) PopulateEntity(resolver, model, {"Gap", {cell}, {}});
}

// "Random" stands for whatever the default set yields: a whole token, or just the colour of a special.
static void ResolveRandomTokens(GridEntityModel& model, GridEntityDistributionSetController& set,
                                RandomNumberProvider& random) {
    static const Name placeholder = "Random";
    // Whole tokens are resolved in the first pass, the colours of specials in the second. Each
    // placeholder takes one item from the set.
    for (auto key : {Property::MatchCategory, Property::SpecialMatchCategory})
        for (const GridEntity& entity : model.Entities()) {
            if (model.TryGetProperty(key, entity) != placeholder) continue;
            auto* item = set.GetNextItem(model, random);
            if (!item) throw DataError("the default distribution set yields nothing for a random token");
            // Only a whole token takes over the item's template; a special stays what it is. The
            // item's MatchCategory is then written under the key of the pass, so "Red" drawn for a
            // special ends up as its SpecialMatchCategory.
            if (key.number == Property::MatchCategory.number) model.ChangeTemplate(entity, item->TemplateID);
            for (const GridEntityPropertyData& property : item->Properties)
                if (property.Is(Property::MatchCategory))
                    model.SetProperty(key, entity, property.value.As<Name>());
                else
                    model.SetProperties(entity, {&property, 1});
        }
}

static BoardSpawners CreateSpawners(const RawGridData& raw) {
    BoardSpawners spawners;
    // The sets are keyed by the text of their id, by which CreateGrid finds the default one.
    // try_emplace would silently keep the first of two equal ids, so its result is checked.
    for (auto& set : raw.distributionSets)
        if (!spawners.distributionSets.try_emplace(set.id.ToText(), set).second)
            throw DataError("there are two distribution sets \"" + set.id.ToText() + "\"");
    spawners.configurations = raw.spawnerConfigurationSets;
    return spawners;
}

// Everything falls down, but for what the rules say.
static void SetUpGravity(GridResolver& resolver) {
    // The order matters: cells are connected after the AppliesGravity rules have run, and the
    // AppliesGap rules run only once those connections exist.
    TryInvokeRuleOnAll(resolver, GridEntityRuleID::AppliesGravity);
    resolver.GravityModel.ConnectCells();
    TryInvokeRuleOnAll(resolver, GridEntityRuleID::AppliesGap);
    resolver.GravityModel.ConnectGaps();
}

std::unique_ptr<GridResolver> CreateGrid(std::shared_ptr<const BoardContent> content, const RawGridData& raw,
                                         const GameObjectiveModel& objectives, RandomNumberProvider& random,
                                         ILevel& level) {
    // The content is moved away here, so the parameter must not be used below; the helpers reach
    // it through the resolver.
    auto resolver = std::make_unique<GridResolver>(std::move(content), GridLayout(raw.width, raw.height), level);
    resolver->Spawners = CreateSpawners(raw);
    auto defaultSet = resolver->Spawners.distributionSets.find(raw.defaultDistributionSet.ToText());
    if (defaultSet == resolver->Spawners.distributionSets.end())
        throw DataError("defaultDistributionSet: there is no set \"" + raw.defaultDistributionSet.ToText() + "\"");

    GridEntityModel model(resolver->Layout);
    PopulateGridEntities(*resolver, model, raw);
    // Works on the resolver's own controller, not on a copy, so what these draws change in it
    // carries over into play. It has to follow the entities that hold the placeholders and precede
    // Initialize, which takes the model.
    ResolveRandomTokens(model, defaultSet->second, random);
    PopulateEmptyCellsWithGap(*resolver, model);
    resolver->Initialize(model, objectives, BuildObjectiveModel(raw.transitionObjectives, false), random);
    SetUpGravity(*resolver);
    auto spawners = resolver->CurrentResolutionStage().model.EntitiesWithRule(GridEntityRuleID::SpawnsEntities);
    // Only logged: the board is still returned, unlike with the mistakes above that throw.
    if (!spawners.empty() && raw.spawnerConfigurationSets.empty())
        Log(LogLevel::Error, "spawnerConfigurationSets: there is none, so the board's spawners bring nothing");
    return resolver;
}

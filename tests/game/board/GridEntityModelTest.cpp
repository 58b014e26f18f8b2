/*
 * Checks the board model in two parts: the order in which a cell lists its entities, and the typed
 * properties that an entity carries. The first part reads a cell as a string of one-letter
 * template ids, so one comparison covers both content and order. The second follows a single
 * entity from JSON input through listing and matching to a transformation that leaves it without
 * properties.
 */
#include "game/board/model/GridEntityModel.h"

#include <gtest/gtest.h>

static std::string Stack(const GridEntityModel& model, GridIndex cell) {
    std::string text;
    for (const GridEntity& entity : model.At(cell)) text += entity.GridEntityTemplateID.ToText();
    return text;
}

TEST(GridEntityModel, KeepsTheOrderOfEachCell) {
    GridEntityModel model(GridLayout(2, 2));
    model.AddEntity({{0}, "A", {{0, 0}}});
    model.AddEntity({{1}, "B", {{0, 0}, {0, 1}}});
    model.AddEntity({{2}, "C", {{0, 1}}});
    model.MoveEntity({0}, {0, 1});  // comes last where it arrives
    EXPECT_EQ(Stack(model, {0, 1}), "BCA");
    // The list names the cells to give up: B leaves {0, 0}, which ends up empty, and keeps {0, 1},
    // where BCA turns into CAB.
    model.ShrinkEntity({1}, std::vector<GridIndex>{{0, 0}});  // goes behind the others in what it keeps
    EXPECT_EQ(Stack(model, {0, 0}) + "," + Stack(model, {0, 1}), ",CAB");

    GridEntityModel copy = model;  // by ascending id again
    EXPECT_EQ(Stack(copy, {0, 1}), "ABC");
    copy.RemoveEntity({1});
    // Removing an id that is already gone must change nothing.
    copy.RemoveEntity({1});
    EXPECT_EQ(Stack(copy, {0, 1}), "AC");
    EXPECT_EQ(copy.TryGet({1}), nullptr);
    EXPECT_EQ(Stack(model, {0, 1}), "CAB");
}

TEST(GridEntityModel, HoldsTypedProperties) {
    GridEntityModel model(GridLayout(1, 1));
    model.AddEntity({{0}, "Token", {{0, 0}}});
    auto read = [](const char* json) { return GridEntityPropertyData::FromJson(Json::parse(json)); };
    // Health arrives as text and must come out as a number; the last name is unknown, and its
    // entry is dropped without an exception.
    std::vector<GridEntityPropertyData> properties = {
        read(R"({"name":"Health","value":"3"})"), read(R"({"name":"Direction","value":"Up"})"),
        read(R"({"name":"MatchCategory","value":"Red"})"), read(R"({"name":"NoSuchProperty","value":1})")};
    model.SetProperties({0}, properties);
    model.SetProperty(Property::PositionOffsetX, {0}, 0.25f);
    EXPECT_EQ(model.TryGetProperty(Property::Health, {0}), 3);
    EXPECT_EQ(model.TryGetProperty(Property::Direction, {0}), Direction::Up);
    EXPECT_EQ(model.TryGetProperty(Property::Width, {0}), std::nullopt);
    std::string all;
    for (auto& property : model.Properties({0}).All())
        all += fmt::format("{}={} ", property.TypeName(), property.ValueText());
    // The list does not follow the order of setting, in which Health came before Direction.
    EXPECT_EQ(all, "Direction=Up Health=3 MatchCategory=Red PositionOffsetX=0.25 ");

    // Only texts are compared: a description of a number fits nothing.
    GridEntityData red{"Token", {}, {{Property::MatchCategory, "Red"}}}, healthy{"Token", {}, {{Property::Health, 3}}};
    EXPECT_TRUE(MatchesEntity(red, *model.TryGet({0}), model));
    EXPECT_FALSE(MatchesEntity(healthy, *model.TryGet({0}), model));
    model.TransformEntity({0}, {"VolatileAreaBomb", {}, {}});
    EXPECT_TRUE(model.Properties({0}).All().empty());
    // The bomb fits this family name only in the comparison for specials; the plain one below
    // refuses it.
    EXPECT_TRUE(MatchesEntitySpecials({"SpecialWildcard", {}, {}}, *model.TryGet({0}), model));
    EXPECT_FALSE(MatchesEntity({"SpecialWildcard", {}, {}}, *model.TryGet({0}), model));

    // A known name with an unusable value throws, unlike the unknown name above.
    EXPECT_THROW(read(R"({"name":"Health","value":"many"})"), DataError);
    EXPECT_THROW(read(R"({"name":"Direction","value":6})"), DataError);
    EXPECT_THROW(read(R"({"name":"Health","value":null})"), DataError);
}

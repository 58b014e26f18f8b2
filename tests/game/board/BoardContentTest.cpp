/*
 * Gives the content loader broken files from memory and expects a single DataError that lists the
 * complaints about all of them. The lambda plays the part of the disk, looking up each name the
 * loader asks for. The text is compared as a whole, so a changed message or a changed order of
 * checks fails the test.
 */
#include "game/board/content/BoardContent.h"

#include <gtest/gtest.h>

TEST(BoardContent, TellsAllThatIsWrong) {
    // The map's own order has no effect on the report, since files are looked up by name.
    // AreaPatterns is left out on purpose to be the missing file, and the 100,000 open brackets
    // must end in a complaint about depth. TokenSubObjectiveTypes is here too, yet no complaint
    // about it is expected.
    std::map<std::string, std::string> files = {
        {"GridEntityLibrary", R"([
            {"id":"Token","rules":[{"id":"Matchable"},{"id":77},{"id":"OnMove","predicate":"FilledTop","action":"ReceiveDamage"}]},
            {"id":"Token","rules":[]},
            {"id":"Bomb","rules":[{"id":"Activatable","actions":[{"type":"None"},{"type":"DamageCells","data":{"damageType":"Loud"}}]}]},
            {"rules":[]},
            {"id":"Box","like":"Crate","rules":[{"id":"OnMove","actions":[{"type":"TransformEntities","data":{"transformBehavior":{"type":"SelectRandom"}}}]}]}])"},
        {"SpecialTokenSpawnData", "[{\"matchSize\":5}]"},
        {"SpecialTokenCombinations", std::string(100'000, '[')},
        {"ObjectiveTypes", R"({"objectiveTypes":[{"type":"RemoveEntities","options":[{"id":"Token","entries":7}]}]})"},
        {"Settings/GameSettings",
         R"({"DataModels":{"Vantrel.InGameBoostsSettingsModel":{"boostData":[{"inGameBoostID":"Hammer","actions":[{"type":"GridActionPlaceInGameBoostDamageCell","data":{}}]}]}}})"},
        {"GridPatterns", R"([{"categories":["Red","Red"],"patterns":[]},{"categories":["Red"]}])"},
        {"TokenSubObjectiveTypes", R"({"tokenSubObjectiveTypes":[{"subID":"Lid"}]})"},
    };
    try {
        BoardContent([&](const std::string& name) {
            auto file = files.find(name);
            return file == files.end() ? std::nullopt : std::optional(file->second);
        });
        // Reached only if the constructor returns without throwing.
        FAIL();
    } catch (const DataError& error) {
        // Indexes count from 0: rules[1] of the first Token is the one whose id is 77. Reading
        // goes on after a mistake, so the same Token is also reported for rules[2], and Box both
        // for its rule and for the "Crate" that no earlier entry defines.
        EXPECT_STREQ(error.what(),
                     "GridEntityLibrary[0] Token, rules[1]: id: there is no such rule\n"
                     "GridEntityLibrary[0] Token, rules[2]: FilledTop is no condition for actions\n"
                     "GridEntityLibrary[1] Token: there are two definitions of \"Token\"\n"
                     "GridEntityLibrary[2] Bomb, rules[0]: damageType: expected one of AreaEffect, Direct, found "
                     "\"Loud\"\n"
                     "GridEntityLibrary[3]: \"id\" is missing\n"
                     "GridEntityLibrary[4] Box, rules[0]: transformBehavior: SelectRandom needs options to draw from\n"
                     "GridEntityLibrary[4] Box: like: there is no \"Crate\" further up\n"
                     "AreaPatterns: the file is missing\n"
                     "SpecialTokenSpawnData: the entry for 5 tokens names no entity\n"
                     "SpecialTokenCombinations: nested too deeply\n"
                     "ObjectiveTypes: objectiveTypes[0].options[0].entries: expected [...], found 7\n"
                     "GridPatterns: two groups are for Red\n"
                     "Settings/GameSettings: Hammer: \"templateID\" is missing");
    }
}

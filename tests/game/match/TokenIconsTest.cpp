#include "game/match/TokenIcons.h"

#include "DrawnLevel.h"
#include "LevelRunner.h"

#include <gtest/gtest.h>

// What playback is told about icons in one move: the special's name and how many tokens show it, in order.
static std::string IconsOfMove(const std::vector<std::string>& rows, GridIndex tap) {
    struct Icons : IPlayback {
        std::string text;
        void Show(const ResolutionWorker::Stages& stages) override {
            for (auto& stage : stages)
                for (auto& update : stage->All<UpdateTokenInfoData>())
                    for (const TokenGroupData& group : update.specialTokenGroups)
                        text += fmt::format("{} {}, ", group.specialTokenName.ToText(), group.groupGridEntities.size());
        }
    } icons;
    MatchGameController controller(ReadMatchContent(), {.data = DrawnLevel(rows, 50), .seed = 1'000'004}, icons, false);
    controller.OnIntroHeraldFinished();
    controller.Update();
    icons.text.clear();
    controller.OnTapped(tap);
    controller.Update();
    return icons.text;
}

TEST(TokenIcons, GoWhenAFallTakesTheirGroupApart) {
    // Two of the five fall; then all five look like themselves again.
    EXPECT_EQ(IconsOfMove({"R R R R R", "G G Y B O"}, {0, 0}), " 1,  1,  1,  1,  1, ");
    // Five that fall together stay a group, which is told again when the board has settled and when things have spread.
    std::string rocket = "SpecialLineHorizontalBomb 5, ";
    EXPECT_EQ(IconsOfMove({"R R R R", "B O Y R", "G G G G"}, {0, 0}), rocket + rocket);
}

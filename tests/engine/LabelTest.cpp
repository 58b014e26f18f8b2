#include "engine/Engine.h"
#include "engine/PagedText.h"

#include <gtest/gtest.h>

namespace {
struct Labels : testing::Test {
    Labels() { object.width = 600, object.height = 110; }  // two lines

    Painter Draw() {
        Painter painter;
        engine.Draw(painter);
        return painter;
    }

    // How many pixels of the screen a pixel of the first glyph covers.
    float Stretch() {
        Painter painter = Draw();
        const Vertex &left = painter.vertices.at(0), &right = painter.vertices.at(1);
        return (right.position.x - left.position.x)
               / ((right.uv.x - left.uv.x) * float(painter.commands[0].texture->width));
    }

    Engine engine;
    SceneObject& object = SceneObject::Create("label");
    Label& label = object.Add<Label>();
};
}

TEST_F(Labels, ShowOnePageAndOnlyTheVisibleLettersOfIt) {
    auto& paged = object.Add<PagedText>();
    EXPECT_EQ(paged.Pages().size(), 1u) << "without a text";
    label.text = "<b>ab</b>\nc ä\nde\nmnop\nq";
    std::string ranges;
    for (auto page : paged.Pages()) ranges += fmt::format("{}-{} ", page.firstLetter, page.endLetter);
    EXPECT_EQ(ranges, "0-5 5-11 11-12 ");

    struct {
        int page;
        std::optional<int> limit;
        std::size_t drawn;
    } cases[] = {{0, {}, 4}, {0, 0, 0}, {0, 3, 3}, {1, 5, 0}, {1, 8, 3}, {1, 99, 6}, {7, {}, 1}};
    for (auto [page, limit, drawn] : cases) {
        paged.page = page, paged.maxVisibleLetters = limit;
        Painter painter = Draw();
        EXPECT_EQ(painter.shapes.size(), drawn) << page << ", " << limit.value_or(-1);
        for (auto& shape : painter.shapes) EXPECT_TRUE(object.Bounds().Contains(shape.bounds.Center())) << page;
    }
}

TEST_F(Labels, AreSharpAtAnyScaleAtWhichTheyRest) {
    label.text = "Soup";
    for (float scale : {1.0f, 1.2f, 2.5f, 0.6f, 1.0f}) {
        object.scale = scale;
        EXPECT_LT(Stretch(), 1.151f) << "on arriving at " << scale;
        EXPECT_NEAR(Stretch(), 1, 0.001f) << scale;
        Vec2 corner = Draw().vertices[0].position;
        EXPECT_NEAR(corner.x, std::round(corner.x), 0.01f) << scale;
        EXPECT_NEAR(corner.y, std::round(corner.y), 0.01f) << scale;
    }
}

TEST_F(Labels, KeepTheirGlyphsWhileAPopupSwingsIn) {
    label.text = "Soup";
    for (float scale : {0.7f, 0.8f, 0.95f, 1.06f, 1.02f, 1.0f}) {
        object.scale = scale;
        EXPECT_NEAR(Stretch(), scale, 0.001f);
    }
}

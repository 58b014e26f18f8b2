// TextSheet OUT.png [SCALE]
// Draws sample texts, and prints how long texts take.
#include "HiddenWindow.h"
#include "engine/Pictures.h"
#include "engine/Text.h"

static const Color cream = {255, 245, 228, 255}, coral = {251, 83, 97, 255}, green = {98, 205, 47, 255};

static double Milliseconds(const std::function<void()>& function) {
    auto start = std::chrono::steady_clock::now();
    function();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

static Picture Coin() {
    auto texture = std::make_shared<Texture>(64, 64, std::vector<std::uint32_t>(64 * 64));
    for (int i = 0; i < 64 * 64; ++i)
        if (std::hypot(i % 64 - 31.5, i / 64 - 31.5) < 31)
            texture->pixels[std::size_t(i)] = std::hypot(i % 64 - 31.5, i / 64 - 31.5) < 22 ? 0xffffa722 : 0xffffcb2b;
    return {.name = "coin", .texture = texture, .uv = {0, 0, 1, 1}, .size = {64, 64}};
}

int main(int count, char** arguments) {
    if (count < 2) return fmt::print(stderr, "TextSheet OUT.png [SCALE]\n"), 1;
    const float scale = count > 2 ? std::stof(arguments[2]) : 1;
    Picture coin = Coin();
    std::optional<TextShaper> shaper;
    double start = Milliseconds([&] {
        shaper.emplace([&](const std::string& name) { return name == "coin" ? &coin : nullptr; });
        shaper->SetScale(scale);
    });

    TextStyle title = {.font = "Cherry Bomb",
                       .size = 84,
                       .color = {},
                       .outline = 0.08f * 84,
                       .outlineColor = {160, 22, 65, 255},
                       .outlineDrop = 0.07f * 84};
    TextStyle play = {.font = "Cherry Bomb",
                      .size = 104,
                      .color = {},
                      .outline = 0.08f * 104,
                      .outlineColor = {24, 112, 53, 255},
                      .outlineDrop = 0.07f * 104};
    TextStyle number = {.font = "Cherry Bomb", .size = 60};
    TextStyle label = {.size = 44}, sentence = {.align = Align::Left}, small = {.size = 28};
    struct Sample {
        std::string text;
        TextStyle style;
        Rect where;
        Color ground;
    } samples[] = {
        {"Level 128", title, {40, 1760, 640, 120}, coral},
        {"Play", play, {700, 1740, 340, 140}, green},
        {"Goals", label, {40, 1660, 240, 70}, cream},
        {"12 5 8", number, {300, 1660, 240, 70}, cream},
        {"Choose boosters", label, {560, 1660, 480, 70}, cream},
        {"Größe ändern: Übermäßig süße Äpfel", label, {40, 1570, 1000, 70}, cream},
        {"レベル 128 をクリア! 次の料理へ進もう", label, {40, 1480, 1000, 70}, cream},
        {"المستوى 128: اجمع 12 كعكة", label, {40, 1390, 1000, 70}, cream},
        {"Level 128: レベル المستوى", title, {40, 1250, 1000, 120}, coral},
        {"You have <sprite name=\"coin\"> 12,450 and <color=green>2 <size=70%>d</size> 4 <size=70%>h</size></color> "
         "left",
         label,
         {40, 1160, 1000, 70},
         cream},
        {"Tap a group of <b>two or more</b> equal things to collect them. Groups of <color=#E0335B>five</color> make a "
         "rocket. <link=\"help\"><color=blue>Read more about rockets</color></link> or just play on.",
         sentence,
         {40, 950, 640, 190},
         cream},
        {"<link=\"a\">small</link> sentence 28 of the smallest kind", small, {700, 950, 340, 190}, cream},
        {"Donaudampfschifffahrtsgesellschaftskapitän", label, {40, 860, 480, 70}, cream},
        {"A title that is somewhat too long", title, {540, 840, 500, 100}, coral},
        {"สวัสดี नमस्ते שלום Привет Γειά Việt Türkçe ★ → 简体 한국어", label, {40, 740, 1000, 70}, cream},
        {"broken \xff\xc3 and unknown \U000F1234 \U0001F600", label, {40, 650, 1000, 70}, cream},
    };

    Painter painter;
    painter.Clear({0, 0, 1080, 1920});
    painter.Fill({0, 0, 1080, 1920}, {255, 254, 249, 255});
    std::map<std::string, double> times;
    for (const Sample& sample : samples) {
        const Rect& where = sample.where;
        std::shared_ptr<const ShapedText> text;
        times[sample.text] =
            Milliseconds([&] { text = shaper->Shape(sample.text, sample.style, where.width, where.height); });
        Vec2 corner = {where.Center().x - text->size.x / 2, where.Center().y + text->size.y / 2};
        painter.Fill(where, sample.ground);
        for (const ShapedText::Link& link : text->links)
            for (const Rect& rect : link.where)
                painter.Fill({corner.x + rect.x, corner.y + rect.y, rect.width, rect.height}, {58, 172, 249, 60});
        TextShaper::Draw(painter, *text, corner, sample.style);
    }
    SavePicture(*OpenHidden(int(1080 * scale), int(1920 * scale))->Photograph(painter), arguments[1]);

    for (const auto& [text, time] : times) fmt::print("{:7.3f} ms  first time  {}\n", time, text.substr(0, 40));
    auto measure = [](const char* what, int times, const std::function<void(int i)>& function) {
        double all = Milliseconds([&] {
            for (int i = 0; i < times; ++i) function(i);
        });
        fmt::print("{:9.2f} us  {}\n", all * 1000 / times, what);
    };
    fmt::print("{:9.2f} us  start\n", start * 1000);
    measure("a new number", 1000, [&](int i) { shaper->Shape(std::to_string(i), number, 0); });
    measure("a new short label", 1000, [&](int i) { shaper->Shape("Level " + std::to_string(i), title, 600, 100); });
    measure("a new sentence", 200, [&](int i) { shaper->Shape(samples[10].text + std::to_string(i), sentence, 640); });
    measure("a known label", 100000, [&](int) { shaper->Shape("Choose boosters", label, 480, 70); });
    measure("100 known labels shaped and drawn", 1000, [&](int) {
        painter.Clear({0, 0, 1080, 1920});
        for (int i = 0; i < 100; ++i)
            TextShaper::Draw(painter, *shaper->Shape("Level " + std::to_string(900 + i % 100), title, 600, 100), {},
                             title);
    });
}

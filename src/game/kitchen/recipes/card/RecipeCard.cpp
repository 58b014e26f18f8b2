/*
 * Lays out a recipe on up to three pages and writes them as a PDF into a string. Draw first
 * searches for the largest letters with which everything fits on one page, then adds pages if even
 * the smallest don't fit, then the footers, which need the final page count. CardLayout keeps
 * counters of the ingredients, groups and steps already placed, and AddIngredients and AddMethod
 * go on from them on each page. The ingredients must be placed before the method, because the
 * bottom of their box decides how wide the steps may be. Only at the end do the collected pages
 * reach cairo.
 */
#include "RecipeCard.h"

#include "CardPage.h"

#include <cairo-pdf.h>
#include <list>

static const Color alternateColor = Color::FromText("#23589B"), mainColor = Color::FromText("#602E3A"),
                   headerBanner = Color::FromText("#80E6E8"), regularBanner = Color::FromText("#CCF5F5"),
                   black = Color::FromText("#000000");
static constexpr int mostPages = 3;
static constexpr float lastRow = CardPage::Height - 68;  // the footer begins below it

namespace {
// Puts a card's texts on as many pages as they need.  The lists remember how far they have come, so the next page goes
// on where the one before has ended.  At scale 1, letters are as small as can be read.
class CardLayout {
public:
    CardLayout(const RecipeCard& card, const CardTypesetter& typesetter, float scale, float gapOfSteps);  // one page
    void AddFurtherPages();
    void AddFooters();
    bool IsComplete() const { return ingredientsDone == ingredients.size() && groupsDone == card.texts.method.size(); }
    // The free height below the last step, shared among the steps; without any step it divides by
    // 1.
    float RoomForEachStep() const { return (lastRow - endOfMethod) / float(std::max(steps, 1)); }
    const std::list<CardPage>& Pages() const { return pages; }

private:
    struct Item {
        CardText text;
        bool isHeading = false;
        float gap = 0;  // before it
    };
    using Items = std::vector<Item>;

    CardText Wrap(const std::string& text, float size, float width) const {
        // The letters grow with the scale, but the space between lines grows faster: size 10 has a
        // line height of 11 at scale 1, and 16 + 4 = 20 at scale 1.6.
        return typesetter.Wrap(text, CardTypesetter::Regular, size * scale, size * scale + Air(1), width);
    }
    float Air(float points) const { return points * (1 + 5 * (scale - 1)); }  // large letters need more of it
    CardPage& AddPage(float nameX);
    float AddDish(CardPage& page);
    void AddIngredients(CardPage& page, float row);
    void AddMethod(CardPage& page);
    Items IngredientItems() const;

    const RecipeCard& card;
    const CardTypesetter& typesetter;
    const float scale;  // of the letters
    const float gapOfSteps;
    // A list never moves its pages, so the reference from AddPage stays valid when others are
    // added.
    std::list<CardPage> pages;
    Items ingredients;
    std::size_t ingredientsDone = 0, groupsDone = 0, stepsDone = 0;  // the steps are those of the next group
    float endOfMethod = lastRow;
    int steps = 0;
};

CardPage& CardLayout::AddPage(float nameX) {
    CardPage& page = pages.emplace_back(typesetter.ReadsFromRight());
    page.Fill({0, 6, CardPage::Width, 74}, headerBanner);
    constexpr float scallop = 12;  // as on the kitchen's awning
    // The circles have their centres on row 80, the lower edge of the band, so only their lower
    // halves show below it.
    for (float x = 0; x < CardPage::Width; x += scallop)
        page.Fill({x, 80 - scallop / 2, scallop, scallop}, headerBanner, scallop / 2);
    auto wrapName = [&](float size) {
        return typesetter.Wrap(card.texts.name, CardTypesetter::Header, size, size * 1.1f, 300);
    };
    CardText name = wrapName(20);
    // The last size that fits wins. At 24, two lines take 52.8 points and pass the limit of 70; at
    // 27 they would take 59.4 and fail the limit of 50, while a single line passes even at 34.
    for (float size : {24, 27, 30, 34})  // the largest ones only if it stays on one line
        if (CardText larger = wrapName(size); larger.Height() < (size > 24 ? 50 : 70)) name = larger;
    page.Write(name, nameX, 43 - name.Height() / 2, alternateColor, CardPage::Align::Center);
    return page;
}

static constexpr float boxPadding = 10, gapOfBlocks = 8;

// The circles share one centre and are painted from the largest to the smallest. The longer side
// of the dish becomes 80% of the plate, and its proportions are kept.
static void ServeOnPlate(CardPage& page, const RecipeCard::Image& dish, Vec2 middle, float plate) {
    auto fillCircle = [&](float size, Color color) {
        page.Fill({middle.x - size / 2, middle.y - size / 2, size, size}, color, size / 2);
    };
    fillCircle(plate, headerBanner);
    fillCircle(plate * 0.95f, Color());
    fillCircle(plate * 0.88f, regularBanner);
    const Vec2 size = dish->size * (plate * 0.8f / std::max(dish->size.x, dish->size.y));
    page.Place(dish, {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y});
}

// In a short recipe, the dish takes the room that the ingredients leave.  Returns the row of these.
float CardLayout::AddDish(CardPage& page) {
    constexpr float top = 163, width = 250, smallest = 132, largest = 226;
    page.Place(card.logo, {0, 6, width, 153});
    const CardText yield = Wrap(card.texts.yield, 12, 202), heading = Wrap(card.ingredientsHeading, 14, 202);
    const float banner = yield.Height() + heading.Height() + 8;
    // Everything under the plate: the banner, a gap on either side of it, and the ingredients with
    // the padding of their box.
    float below = banner + 2 * gapOfBlocks + 2 * boxPadding;
    for (const Item& item : ingredients) below += item.gap + item.text.Height();
    // With 400 points below, the plate gets 724 - 400 - 163 = 161, and the box then ends exactly
    // at lastRow. At scale 1 the plate is always the smallest, to leave more room for the
    // ingredients.
    const float plate = scale > 1 ? std::clamp(lastRow - below - top, smallest, largest) : smallest;
    if (card.dish) ServeOnPlate(page, card.dish, {width / 2, top + plate / 2}, plate);
    const float row = top + plate + gapOfBlocks;
    page.Fill({0, row, width, banner}, regularBanner);
    page.Write(yield, 38, row + 4, mainColor);
    page.Write(heading, 38, row + 4 + yield.Height(), alternateColor);
    return row + banner + gapOfBlocks;
}

// The exchange hands the gap between groups to the first item of a group, be it a heading or a
// line. A line right after its heading gets no gap, and later lines get 8 * (scale - 1), which is
// 0 at scale 1 and 4 at scale 1.5.
CardLayout::Items CardLayout::IngredientItems() const {
    Items items;
    for (const RecipeTexts::Group& group : card.texts.ingredients) {
        float gap = items.empty() ? 0 : Air(3);
        if (!group.heading.empty()) items.push_back({Wrap(group.heading, 12, 202), true, std::exchange(gap, 0.0f)});
        for (const RecipeTexts::Line& line : group.lines)
            items.push_back({Wrap(line.text, 10, 202), false, std::exchange(gap, 8 * (scale - 1))});
    }
    return items;
}

void CardLayout::AddIngredients(CardPage& page, float row) {
    constexpr float roomForLine = 11;  // a heading does not stand alone at the bottom
    const float mostHeight = lastRow - 2 * boxPadding - row;
    float height = 0;
    std::size_t end = ingredientsDone;
    // Measures first and writes later, because the box must be painted before the text that stands
    // on it.
    for (; end < ingredients.size(); ++end) {
        const Item& item = ingredients[end];
        const float bottom = height + item.gap + item.text.Height();
        if (bottom + (item.isHeading ? roomForLine : 0) > mostHeight) break;
        height = bottom;
    }
    // Nothing is left or nothing fits: no box is drawn, ingredientsBottom stays 0, and the method
    // takes the whole width.
    if (end == ingredientsDone) return;
    page.Fill({28, row, 222, height + 2 * boxPadding}, regularBanner, 10);
    page.ingredientsBottom = row + height + 2 * boxPadding;
    row += boxPadding;
    for (; ingredientsDone < end; ++ingredientsDone) {
        const Item& item = ingredients[ingredientsDone];
        page.Write(item.text, 38, row += item.gap, item.isHeading ? alternateColor : mainColor);
        row += item.text.Height();
    }
}

// It fills the column beside the ingredients, and below them the whole width.
void CardLayout::AddMethod(CardPage& page) {
    float row = 92;
    // Asked again for each step, as the row moves down: the first step that starts below the box
    // gets 513 points instead of 277.
    auto isBesideIngredients = [&] { return row < page.ingredientsBottom; };
    auto headingX = [&] { return isBesideIngredients() ? 276.0f : 32.0f; };
    const CardText title = Wrap(card.methodHeading, 14, 324);
    page.Write(title, headingX(), row, black);
    const float firstRow = row += title.Height() + Air(5);
    for (; groupsDone < card.texts.method.size(); ++groupsDone, stepsDone = 0) {
        const RecipeTexts::Group& group = card.texts.method[groupsDone];
        // A new group starts only above row 692 and otherwise waits for the next page. A group
        // carried over from the page before has stepsDone above 0, so it skips this test and its
        // heading.
        if (stepsDone == 0 && row >= CardPage::Height - 100) return;
        if (stepsDone == 0 && !group.heading.empty()) {
            const CardText heading = Wrap(group.heading, 12, 324);
            page.Write(heading, headingX(), row, black);
            row += heading.Height();
        }
        for (; stepsDone < group.lines.size(); ++stepsDone) {
            const RecipeTexts::Line& step = group.lines[stepsDone];
            const float x = isBesideIngredients() ? 311 : 67;
            const CardText text = Wrap(step.text, 10, isBesideIngredients() ? 277 : 513);
            // A step that is higher than a whole page is cut, or it would come back on each page.
            if (row + text.Height() > lastRow && row > firstRow) return;
            // A label of digits such as "3" becomes "3 -", while others stay as they are. The
            // unsigned char matters, since isdigit is undefined for negative values, which bytes
            // of UTF-8 can be.
            const bool isNumber = std::ranges::all_of(step.label, [](unsigned char c) { return std::isdigit(c); });
            const CardText label = Wrap(isNumber ? step.label + " -" : step.label, 12, 60);
            // The label ends 5 points before the text, and its line is centred on the first line
            // of the step: with heights of 13 and 11 it starts 1 point higher.
            page.Write(label, x - 65, row + (text.lineHeight - label.lineHeight) / 2, black, CardPage::Align::End);
            page.Write(text, x, row, black);
            row += text.Height();
            // Taken before the gap is added, so that RoomForEachStep counts the space after the
            // last step as free.
            endOfMethod = row;
            row += gapOfSteps;
            ++steps;
        }
    }
}

// Must run once, after the last page has been added, as each page shows the total. The letters
// here ignore the scale, so the footer has the same size on every card.
void CardLayout::AddFooters() {
    static constexpr float badgeX[] = {258, 375, 492};
    int number = 0;
    for (CardPage& page : pages) {
        page.Fill({0, CardPage::Height - 58, CardPage::Width, 40}, regularBanner);
        for (std::size_t i = 0; i < card.badges.size(); ++i)
            page.Place(card.badges[i], {badgeX[i], CardPage::Height - 54, 109, 32});
        auto write = [&](const std::string& text, float size, float width) {
            return typesetter.Wrap(text, CardTypesetter::Regular, size, size + 1, width);
        };
        const CardText footer = write(card.footer, 13, 222);
        page.Write(footer, 30, CardPage::Height - 38 - footer.Height() / 2, alternateColor);
        page.Write(write(fmt::format("Page {}/{}", ++number, pages.size()), 10, 88), CardPage::Width - 100,
                   CardPage::Height - 16, mainColor);
    }
}

// The ingredients are built in the initialiser list from card, typesetter and scale, so those
// members must stay declared before them. AddDish needs the finished items to measure the room for
// the plate.
CardLayout::CardLayout(const RecipeCard& card, const CardTypesetter& typesetter, float scale, float gapOfSteps)
    : card(card),
      typesetter(typesetter),
      scale(scale),
      gapOfSteps(gapOfSteps),
      ingredients(IngredientItems()) {
    CardPage& first = AddPage(282);
    AddIngredients(first, AddDish(first));
    AddMethod(first);
}

// Each page takes what the counters say is left. If three pages are not enough, the rest of the
// recipe is left out with a warning.
void CardLayout::AddFurtherPages() {
    while (!IsComplete()) {
        if (pages.size() == mostPages) {
            Log(LogLevel::Warn, "Recipe PDF: Trying to add 4th page, potential infinite loop causing error?");
            break;
        }
        // No logo stands on these pages, so the name, 300 wide, is centred on the paper: (612 -
        // 300) / 2 = 156.
        CardPage& next = AddPage(156);
        AddIngredients(next, 96);
        if (groupsDone < card.texts.method.size()) AddMethod(next);
    }
}
}

// A short recipe is written larger and with more room between its steps, so that it fills the page.
static CardLayout FillFirstPage(const RecipeCard& card, const CardTypesetter& typesetter) {
    constexpr float gap = 6, mostRoom = 48;
    // Tries 1.6, 1.55 and so on down to about 1.05; the limit of 1.04 leaves room for rounding
    // errors of the repeated subtraction.
    for (float scale = 1.6f; scale > 1.04f; scale -= 0.05f) {
        const CardLayout narrow(card, typesetter, scale, gap * scale);
        // The layout is built a second time with wider gaps: 100 free points under 5 steps add 20
        // to each gap, and never more than 48 are added.
        if (narrow.IsComplete())
            return {card, typesetter, scale, gap * scale + std::min(narrow.RoomForEachStep(), mostRoom)};
    }
    return {card, typesetter, 1, gap};
}

// Cairo hands over the PDF in pieces, in order; `file` is the string that Draw passed along with
// this function.
static cairo_status_t AppendBytes(void* file, const unsigned char* bytes, unsigned count) {
    static_cast<std::string*>(file)->append(reinterpret_cast<const char*>(bytes), count);
    return CAIRO_STATUS_SUCCESS;
}

std::string RecipeCard::Draw(const std::function<void(float)>& progress) const {
    const CardTypesetter typesetter(language);
    CardLayout layout = FillFirstPage(*this, typesetter);
    progress(0.5f);
    layout.AddFurtherPages();
    layout.AddFooters();
    progress(0.75f);

    // Declared before the surface, and so destroyed after it, because the surface writes into this
    // string.
    std::string file;
    std::shared_ptr<cairo_surface_t> surface(
        cairo_pdf_surface_create_for_stream(AppendBytes, &file, CardPage::Width, CardPage::Height),
        cairo_surface_destroy);
    cairo_pdf_surface_set_metadata(surface.get(), CAIRO_PDF_METADATA_TITLE, texts.name.c_str());
    cairo_pdf_surface_set_metadata(surface.get(), CAIRO_PDF_METADATA_AUTHOR, author.c_str());
    std::shared_ptr<cairo_t> target(cairo_create(surface.get()), cairo_destroy);
    for (const CardPage& page : layout.Pages()) page.Draw(target.get());
    // Finishing writes what cairo still holds back, so the string is a whole PDF only after this
    // call. An error of the surface is kept until it is asked for here, and then thrown.
    cairo_surface_finish(surface.get());
    if (auto status = cairo_surface_status(surface.get())) throw std::runtime_error(cairo_status_to_string(status));
    progress(0.95f);
    return file;
}

#include "RecipeCard.h"

#include "CardPage.h"

#include <cairo-pdf.h>
#include <list>

static const Color alternateColor = Color::FromText("#23589B"), mainColor = Color::FromText("#602E3A"),
                   headerBanner = Color::FromText("#80E6E8"), regularBanner = Color::FromText("#CCF5F5"),
                   black = Color::FromText("#000000");
static constexpr int mostPages = 3;

namespace {
// Puts a card's texts on as many pages as they need.  The lists remember how far they have come, so the next page goes
// on where the one before has ended.
class CardLayout {
public:
    explicit CardLayout(const RecipeCard& card) : card(card), typesetter(card.language) {}
    void FillFirstPage();
    void AddFurtherPages();
    void AddFooters();
    const std::list<CardPage>& Pages() const { return pages; }

private:
    struct Item {
        CardText text;
        bool isHeading = false;
        float gap = 0;  // before it
    };
    using Items = std::vector<Item>;

    CardText Wrap(const std::string& text, float size, float width) const {  // lines are one point higher than letters
        return typesetter.Wrap(text, CardTypesetter::Regular, size, size + 1, width);
    }
    bool IsComplete() const { return ingredientsDone == ingredients.size() && groupsDone == card.texts.method.size(); }
    CardPage& AddPage(float nameX);
    void AddDish(CardPage& page);
    void AddIngredients(CardPage& page, float row, float mostHeight);
    void AddMethod(CardPage& page);
    Items IngredientItems() const;

    const RecipeCard& card;
    const CardTypesetter typesetter;
    std::list<CardPage> pages;
    Items ingredients;
    std::size_t ingredientsDone = 0, groupsDone = 0, stepsDone = 0;  // the steps are those of the next group
};

CardPage& CardLayout::AddPage(float nameX) {
    CardPage& page = pages.emplace_back(typesetter.ReadsFromRight());
    page.Fill({0, 6, CardPage::Width, 74}, headerBanner);
    constexpr float scallop = 12;  // as on the kitchen's awning
    for (float x = 0; x < CardPage::Width; x += scallop)
        page.Fill({x, 80 - scallop / 2, scallop, scallop}, headerBanner, scallop / 2);
    const CardText name = typesetter.Wrap(card.texts.name, CardTypesetter::Header, 20, 22, 300);
    page.Write(name, nameX, 39 - name.Height() / 2, alternateColor, CardPage::Align::Center);
    return page;
}

// The picture keeps its shape inside its frame, which stands below the logo.
void CardLayout::AddDish(CardPage& page) {
    constexpr Rect frame = {4, 159, 242, 136};
    page.Place(card.logo, {0, 6, 250, 153});
    if (card.dish) {
        const float scale = std::min(frame.width / card.dish->size.x, frame.height / card.dish->size.y);
        const Vec2 size = card.dish->size * scale;
        page.Place(card.dish,
                   {frame.x + (frame.width - size.x) / 2, frame.y + (frame.height - size.y) / 2, size.x, size.y});
    }
    page.Fill({0, 299, 250, 36}, regularBanner);
    page.Write(Wrap(card.texts.yield, 12, 224), 32, 300, mainColor);
    page.Write(Wrap(card.ingredientsHeading, 14, 224), 32, 313, alternateColor);
}

CardLayout::Items CardLayout::IngredientItems() const {
    Items items;
    for (const RecipeTexts::Group& group : card.texts.ingredients) {
        float gap = items.empty() ? 0 : 3;
        if (!group.heading.empty()) items.push_back({Wrap(group.heading, 12, 214), true, std::exchange(gap, 0.0f)});
        for (const RecipeTexts::Line& line : group.lines)
            items.push_back({Wrap(line.text, 10, 214), false, std::exchange(gap, 0.0f)});
    }
    return items;
}

void CardLayout::AddIngredients(CardPage& page, float row, float mostHeight) {
    constexpr float roomForLine = 11;  // a heading does not stand alone at the bottom
    float height = 0;
    std::size_t end = ingredientsDone;
    for (; end < ingredients.size(); ++end) {
        const Item& item = ingredients[end];
        const float bottom = height + item.gap + item.text.Height();
        if (bottom + (item.isHeading ? roomForLine : 0) > mostHeight) break;
        height = bottom;
    }
    if (end == ingredientsDone) return;
    page.Fill({28, row, 222, height}, regularBanner, 6);
    page.ingredientsBottom = row + height;
    for (; ingredientsDone < end; ++ingredientsDone) {
        const Item& item = ingredients[ingredientsDone];
        page.Write(item.text, 32, row += item.gap, item.isHeading ? alternateColor : mainColor);
        row += item.text.Height();
    }
}

// It fills the column beside the ingredients, and below them the whole width.
void CardLayout::AddMethod(CardPage& page) {
    constexpr float lastRow = CardPage::Height - 60;  // the footer begins there
    float row = 86;
    auto isBesideIngredients = [&] { return row < page.ingredientsBottom; };
    auto headingX = [&] { return isBesideIngredients() ? 288.0f : 32.0f; };
    page.Write(Wrap(card.methodHeading, 14, 324), headingX(), row, black);
    row = 106;
    for (; groupsDone < card.texts.method.size(); ++groupsDone, stepsDone = 0) {
        const RecipeTexts::Group& group = card.texts.method[groupsDone];
        if (stepsDone == 0 && row >= CardPage::Height - 100) return;
        if (stepsDone == 0 && !group.heading.empty()) {
            page.Write(Wrap(group.heading, 12, 324), headingX(), row, black);
            row += 13;
        }
        for (; stepsDone < group.lines.size(); ++stepsDone) {
            const RecipeTexts::Line& step = group.lines[stepsDone];
            const float x = isBesideIngredients() ? 303 : 47;
            const CardText text = Wrap(step.text, 10, isBesideIngredients() ? 269 : 533);
            // A step that is higher than a whole page is cut, or it would come back on each page.
            if (row + text.Height() > lastRow && row > 106) return;
            const bool isNumber = std::ranges::all_of(step.label, [](unsigned char c) { return std::isdigit(c); });
            page.Write(Wrap(isNumber ? step.label + " -" : step.label, 12, 40), x - 42, row - 2, black,
                       CardPage::Align::End);
            page.Write(text, x, row, black);
            row += text.Height() + 6;
        }
    }
}

void CardLayout::AddFooters() {
    static constexpr float badgeX[] = {276, 388, 496};
    int number = 0;
    for (CardPage& page : pages) {
        page.Fill({0, CardPage::Height - 58, CardPage::Width, 40}, regularBanner);
        for (std::size_t i = 0; i < card.badges.size(); ++i)
            page.Place(card.badges[i], {badgeX[i], CardPage::Height - 54, 109, 32});
        CardText footer = Wrap(card.footer, 13, 240);
        page.Write(footer, 30, CardPage::Height - 38 - footer.Height() / 2, alternateColor);
        page.Write(Wrap(fmt::format("Page {}/{}", ++number, pages.size()), 10, 88), CardPage::Width - 100,
                   CardPage::Height - 16, mainColor);
    }
}

void CardLayout::FillFirstPage() {
    ingredients = IngredientItems();
    CardPage& first = AddPage(282);
    AddDish(first);
    AddIngredients(first, 345, CardPage::Height - 405);
    AddMethod(first);
}

void CardLayout::AddFurtherPages() {
    while (!IsComplete()) {
        if (pages.size() == mostPages) {
            Log(LogLevel::Warn, "Recipe PDF: Trying to add 4th page, potential infinite loop causing error?");
            break;
        }
        CardPage& next = AddPage(156);
        AddIngredients(next, 96, CardPage::Height - 160);
        if (groupsDone < card.texts.method.size()) AddMethod(next);
    }
}
}

static cairo_status_t AppendBytes(void* file, const unsigned char* bytes, unsigned count) {
    static_cast<std::string*>(file)->append(reinterpret_cast<const char*>(bytes), count);
    return CAIRO_STATUS_SUCCESS;
}

std::string RecipeCard::Draw(const std::function<void(float)>& progress) const {
    CardLayout layout(*this);
    layout.FillFirstPage();
    progress(0.5f);
    layout.AddFurtherPages();
    layout.AddFooters();
    progress(0.75f);

    std::string file;
    std::shared_ptr<cairo_surface_t> surface(
        cairo_pdf_surface_create_for_stream(AppendBytes, &file, CardPage::Width, CardPage::Height),
        cairo_surface_destroy);
    cairo_pdf_surface_set_metadata(surface.get(), CAIRO_PDF_METADATA_TITLE, texts.name.c_str());
    cairo_pdf_surface_set_metadata(surface.get(), CAIRO_PDF_METADATA_AUTHOR, author.c_str());
    std::shared_ptr<cairo_t> target(cairo_create(surface.get()), cairo_destroy);
    for (const CardPage& page : layout.Pages()) page.Draw(target.get());
    cairo_surface_finish(surface.get());
    if (auto status = cairo_surface_status(surface.get())) throw std::runtime_error(cairo_status_to_string(status));
    progress(0.95f);
    return file;
}

// Turns the lists below art/ into pages of pixels; art/README.md describes them.  It uses none of the game's code, so
// that only changes to art bake anew.
//   bake draw FOLDER ART OBJECTS OUT   draws one feature's pictures, packs them, and writes an index of where each lies
//   bake join OUT INDEX...             makes the game's one index from those of the features
#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <cstdint>
#include <filesystem>
#include <fstream>
#include <functional>
#include <iostream>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <span>
#include <sstream>
#include <vector>

#include <SDL_image.h>
#include <fmt/format.h>
#include <librsvg/rsvg.h>

using Pixel = std::uint32_t;  // alpha, red, green, blue from the highest byte; colours multiplied by alpha

// The pixels start at 0, which is fully transparent, so whatever nobody draws on stays clear.
struct Image {
    Image(int width, int height) : width(width), height(height), pixels(std::size_t(width) * height) {}
    Pixel& At(int x, int y) { return pixels[std::size_t(y) * width + x]; }
    // For the drawing library.  The image must stay where it is meanwhile.
    std::shared_ptr<cairo_surface_t> Surface() {
        auto* data = reinterpret_cast<unsigned char*>(pixels.data());
        // The surface borrows the pixels and copies nothing: what is drawn lands in the image at
        // once, and destroying the surface leaves the pixels alone. Rows follow each other without
        // a gap, hence width * 4 bytes each.
        return {cairo_image_surface_create_for_data(data, CAIRO_FORMAT_ARGB32, width, height, width * 4),
                cairo_surface_destroy};
    }

    int width, height;
    std::vector<Pixel> pixels;
};

struct Layer {
    std::string source;
    // A width other than 0 decides the size in pixels, and the scale is then ignored. x and y
    // place the upper left corner as it is before turning, which goes round the layer's middle.
    double width = 0, scale = 1, x = 0, y = 0, degrees = 0;
    double coveredWidth = 0, coveredHeight = 0;      // by repeating it, where they are not 0
    double stretchedWidth = 0, stretchedHeight = 0;  // by its nine-slice margins, where they are not 0
    bool isMirrored = false, isOutlined = false;
    // Red, green and blue only; the highest byte is not used.
    std::optional<Pixel> tint;
};

// One line of a list. The layers are drawn in order, later ones on top, and there is at least one.
// The margins are left, top, right, bottom in pixels of the picture.
struct Row {
    std::string name;
    std::vector<Layer> layers;
    std::array<int, 4> margins = {};
    bool isHollow = false, isAcross = false, isDown = false;
};

struct Page {
    std::string name;
    std::vector<Row> rows;
};

struct Complaint : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The first word is the name; each further word changes the latest layer or the whole row, and "+"
// begins the next layer. So "cup mug 64 + shine at 4 4" draws mug 64 pixels wide and then shine at
// 4, 4. A row with nothing but its name has one layer with an empty source, for which Load takes
// the name.
static Row ReadRow(const std::string& line) {
    std::istringstream words(line);
    std::string word;
    // Reads as many values as it is given, and complains with the word before them when one is
    // missing or is of the wrong kind.
    auto read = [&](auto&... values) {
        if (!(words >> ... >> values)) throw Complaint("too little after \"" + word + "\"");
    };
    Row row;
    words >> row.name;
    row.layers.emplace_back();
    while (words >> word) {
        // Found anew for each word, since adding a layer may move the others. A word that is no
        // keyword becomes the source if there is none yet; only after that do digits mean a width.
        // So a source can be called 2764, but a width can't come before its source.
        Layer& layer = row.layers.back();
        if (word == "+")
            row.layers.emplace_back();
        else if (word == "at")
            read(layer.x, layer.y);
        else if (word == "turned")
            read(layer.degrees);
        else if (word == "scaled")
            read(layer.scale);
        else if (word == "covering")
            read(layer.coveredWidth, layer.coveredHeight);
        else if (word == "stretched")
            read(layer.stretchedWidth, layer.stretchedHeight);
        else if (word == "mirrored")
            layer.isMirrored = true;
        else if (word == "outlined")
            layer.isOutlined = true;
        else if (word == "tinted") {
            std::string color;
            read(color);
            if (color.size() != 7) throw Complaint("expected a colour like #FF8800, found \"" + color + "\"");
            // "#FF8800" becomes 0xFF8800.
            layer.tint = Pixel(std::stoul(color.substr(1), nullptr, 16));
        } else if (word == "slice")
            read(row.margins[0], row.margins[1], row.margins[2], row.margins[3]);
        else if (word == "hollow")
            row.isHollow = true;
        else if (word == "across" || word == "everywhere")
            row.isAcross = true, row.isDown = word == "everywhere";
        else if (layer.source.empty())
            layer.source = word;
        else if (word.find_first_not_of("0123456789") == std::string::npos)
            layer.width = std::stod(word);
        else
            throw Complaint("what does \"" + word + "\" mean?");
    }
    return row;
}

// "1f600", a range "1f600-1f644" of which some may be missing, or a joined one "1f468-200d-1f373".
static std::vector<Row> ReadEmoji(const std::string& line, const std::string& objects) {
    std::vector<Row> rows;
    // Tries the plain file name first, then the one with -fe0f. The picture is named without that
    // ending either way, so the two spellings give the same name. Returns whether there was such a
    // file.
    auto add = [&](const std::string& code) {
        for (std::string file : {code, code + "-fe0f"})
            if (std::filesystem::exists(objects + "/" + file + ".webp"))
                return rows.push_back({.name = "emoji-" + code, .layers = {{.source = file, .width = 64}}}), true;
        return false;
    };
    std::istringstream words(line);
    std::string word;
    // Passes over the word "emoji" itself.
    words >> word;
    while (words >> word) {
        if (word == "flags") {
            // A flag is a pair of codes such as 1f1e6-1f1e8, 11 characters long. A directory is
            // listed in no particular order, so the set sorts them and the pages come out alike on
            // every run.
            std::set<std::string> flags;
            for (auto& file : std::filesystem::directory_iterator(objects))
                if (std::string code = file.path().stem(); code.starts_with("1f1") && code.size() == 11)
                    flags.insert(code);
            std::ranges::for_each(flags, add);
            continue;
        }
        auto dash = word.find('-');
        // Exactly one dash makes a range. 1f468-200d-1f373 has two and 1f600 has none, so each of
        // those is one object, which has to exist.
        if (bool isRange = dash != word.npos && word.find('-', dash + 1) == word.npos; !isRange) {
            if (!add(word)) throw Complaint("there is no object " + word);
            continue;
        }
        unsigned long last = std::stoul(word.substr(dash + 1), nullptr, 16);
        // stoul stops at the dash, so the whole word gives the first code. The result of add is
        // ignored here, because a range may have gaps. The codes are formatted in lower case, as
        // the file names have to be.
        for (unsigned long code = std::stoul(word, nullptr, 16); code <= last; ++code) add(fmt::format("{:x}", code));
    }
    return rows;
}

// Keeps alpha and multiplies each colour, rounding to the nearest: 200 by 128 is (25600 + 127) /
// 255 = 100. No colour grows, so one that was at most alpha stays so, as multiplied colours must.
static Pixel Scaled(Pixel pixel, Pixel red, Pixel green, Pixel blue) {  // by parts of 255
    auto scale = [pixel](int shift, Pixel factor) { return ((pixel >> shift & 255) * factor + 127) / 255 << shift; };
    return (pixel & 0xFF000000) | scale(16, red) | scale(8, green) | scale(0, blue);
}

// Draws the shape at the wanted width instead of scaling pixels later, so it stays sharp. The
// height follows: a shape of 100 x 50 at width 64 becomes 64 x 32. Fractions are rounded up so
// that nothing is cut off.
static Image LoadShape(const std::string& file, double width) {
    GError* error = nullptr;
    std::unique_ptr<RsvgHandle, void (*)(void*)> shape(rsvg_handle_new_from_file(file.c_str(), &error), g_object_unref);
    if (!shape) throw Complaint(file + ": " + error->message);
    double naturalWidth = 0, naturalHeight = 0;
    if (!rsvg_handle_get_intrinsic_size_in_pixels(shape.get(), &naturalWidth, &naturalHeight))
        throw Complaint(file + ": no width and height");
    if (width == 0) width = naturalWidth;
    RsvgRectangle whole = {0, 0, width, naturalHeight * width / naturalWidth};
    Image image(int(std::ceil(whole.width)), int(std::ceil(whole.height)));
    // The context holds its own reference to the surface, so the pointer that Surface returns may
    // go at the end of this line.
    std::unique_ptr<cairo_t, void (*)(cairo_t*)> context(cairo_create(image.Surface().get()), cairo_destroy);
    if (!rsvg_handle_render_document(shape.get(), context.get(), &whole, &error))
        throw Complaint(file + ": " + error->message);
    return image;
}

static Image LoadObject(const std::string& file) {
    using Loaded = std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)>;
    Loaded file_(IMG_Load(file.c_str()), SDL_FreeSurface);
    // This format has the layout of Pixel, but its colours are not multiplied by alpha yet. A file
    // that fails to load passes on as null, to the one check below.
    Loaded surface(file_ ? SDL_ConvertSurfaceFormat(file_.get(), SDL_PIXELFORMAT_ARGB8888, 0) : nullptr,
                   SDL_FreeSurface);
    if (!surface) throw Complaint(file + ": " + SDL_GetError());
    Image image(surface->w, surface->h);
    for (int y = 0; y < image.height; ++y) {
        // A surface may pad its rows, so each is found by the pitch and not by the width.
        auto* row = reinterpret_cast<const Pixel*>(static_cast<const char*>(surface->pixels) + y * surface->pitch);
        // Multiplies the colours by alpha, as cairo expects them: 0x80FF0000 becomes 0x80800000.
        std::transform(row, row + image.width, &image.At(0, y),
                       [](Pixel pixel) { return Scaled(pixel, pixel >> 24, pixel >> 24, pixel >> 24); });
    }
    return image;
}

// A cream line follows the object's edge outside.
static Image Outlined(Image& object) {
    // The border is wider than the line, so the line is never cut off and 7 clear pixels remain
    // around it. The picture grows by 32 each way.
    constexpr int border = 16, line = 9;
    struct Dot {
        int x, y;
        double strength;
    };
    // A disc with a soft rim. The dot at (8, 0) has a reach of 1.5 and so full strength, the one
    // at (9, 0) has 0.5, and (7, 7) lies 9.9 away and is left out.
    std::vector<Dot> brush;
    for (int y = -line; y <= line; ++y)
        for (int x = -line; x <= line; ++x)
            if (double reach = line + 0.5 - std::hypot(x, y); reach > 0) brush.push_back({x, y, std::min(reach, 1.0)});

    Image result(object.width + 2 * border, object.height + 2 * border);
    for (int y = 0; y < result.height; ++y)
        for (int x = 0; x < result.width; ++x) {
            // The strongest alpha of the object within reach of the brush. That widens the
            // object's outline by the line, and half-transparent edges stay soft.
            double alpha = 0;
            for (const Dot& dot : brush) {
                int fromX = x + dot.x - border, fromY = y + dot.y - border;
                if (fromX >= 0 && fromY >= 0 && fromX < object.width && fromY < object.height)
                    alpha = std::max(alpha, dot.strength * (object.At(fromX, fromY) >> 24));
                // It can't get any stronger, which saves most of the work inside the object.
                if (alpha == 255) break;
            }
            auto part = Pixel(std::lround(alpha));
            // The cream is multiplied by its alpha like every other Pixel.
            result.At(x, y) = part << 24 | (Scaled(0xFFF8EC, part, part, part) & 0xFFFFFF);
        }
    std::unique_ptr<cairo_t, void (*)(cairo_t*)> context(cairo_create(result.Surface().get()), cairo_destroy);
    // The object goes on top, so the line shows only outside it or through its transparent parts.
    cairo_set_source_surface(context.get(), object.Surface().get(), border, border);
    cairo_paint(context.get());
    return result;
}

// As the game draws a picture with such margins (left, top, right, bottom).
static Image Stretched(Image& source, std::span<const int, 4> margins, double width, double height) {
    // Without margins above and below, the ends at left and right scale with the height to keep
    // their shape: a left margin of 20 in a source 40 high becomes 40 at height 80. Otherwise the
    // corners keep their size.
    const double scale = margins[1] + margins[3] == 0 ? height / source.height : 1;
    const double sourceX[] = {0, double(margins[0]), double(source.width - margins[2]), double(source.width)};
    const double sourceY[] = {0, double(margins[1]), double(source.height - margins[3]), double(source.height)};
    // Whole pixels, so that no soft seam shows where two columns meet.
    const double x[] = {0, std::round(margins[0] * scale), std::round(width - margins[2] * scale), width};
    const double y[] = {0, double(margins[1]), height - margins[3], height};
    Image result(static_cast<int>(width), static_cast<int>(height));
    auto from = source.Surface(), to = result.Surface();
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            const double across = x[column + 1] - x[column], down = y[row + 1] - y[row];
            // A margin of 0 makes an empty row or column of cells. Skipping it also avoids a
            // division by zero in the scale below.
            if (across <= 0 || down <= 0) continue;
            std::unique_ptr<cairo_t, void (*)(cairo_t*)> context(cairo_create(to.get()), cairo_destroy);
            // The rectangle is set before the scale changes, so it is in pixels of the result.
            // Only this cell is filled, though the whole source lies under it.
            cairo_rectangle(context.get(), x[column], y[row], across, down);
            cairo_translate(context.get(), x[column], y[row]);
            cairo_scale(context.get(), across / (sourceX[column + 1] - sourceX[column]),
                        down / (sourceY[row + 1] - sourceY[row]));
            cairo_set_source_surface(context.get(), from.get(), -sourceX[column], -sourceY[row]);
            // Smoothing at the rim reads beyond the source; this gives it the edge pixel again
            // instead of transparency.
            cairo_pattern_set_extend(cairo_get_source(context.get()), CAIRO_EXTEND_PAD);
            cairo_fill(context.get());
        }
    return result;
}

// Draws the rows of lists.  A folder may have the list composed.txt, whose rows are sources like its shapes.
class Artist {
public:
    Artist(std::filesystem::path folder, std::filesystem::path art, std::string objects)
        : folder(std::move(folder)),
          art(std::move(art)),
          objects(std::move(objects)) {}

    // A row of the feature's own list: plain names are looked for in its folder, and there is no
    // look yet.
    Image Draw(const Row& row) { return Draw(row, folder, ""); }
    const std::set<std::string>& UsedFiles() const { return usedFiles; }

private:
    using Composed = std::map<std::string, Row>;

    // `look` takes the place of each "*" in the names of sources.
    Image Draw(const Row& row, const std::filesystem::path& home, const std::string& look) {
        std::optional<Image> result;
        for (const Layer& layer : row.layers) {
            Image source = Load(layer, row.name, home, look);
            bool isRepeated = layer.coveredWidth > 0;
            // A shape was already drawn at the layer's width, so this mostly matters for objects:
            // one 128 pixels wide with a width of 64 gets a scale of 0.5. Where the layer is
            // repeated, it is the scale of a single tile.
            double scale = layer.width == 0 ? layer.scale : layer.width / source.width;
            double width = isRepeated ? layer.coveredWidth : source.width * scale;
            double height = isRepeated ? layer.coveredHeight : source.height * scale;
            // The first layer decides the size of the picture, with its offset left free on both
            // sides: 64 wide at 4 gives 72. What later layers draw beyond that is cut off.
            if (!result) result.emplace(int(std::ceil(width + 2 * layer.x)), int(std::ceil(height + 2 * layer.y)));
            std::unique_ptr<cairo_t, void (*)(cairo_t*)> context(cairo_create(result->Surface().get()), cairo_destroy);
            // With the origin in the layer's middle, both turning and mirroring leave it in its
            // place. Each layer has a new context, so these changes don't add up.
            cairo_translate(context.get(), layer.x + width / 2, layer.y + height / 2);
            cairo_rotate(context.get(), layer.degrees * M_PI / 180);
            // Set before scaling, so that it is the covered area in pixels of the result. Only the
            // repeated case fills it; cairo_paint takes no notice of it.
            cairo_rectangle(context.get(), -width / 2, -height / 2, width, height);
            cairo_scale(context.get(), layer.isMirrored ? -scale : scale, scale);
            auto surface = source.Surface();
            // Divided by the scale because the coordinates are scaled by now.
            cairo_set_source_surface(context.get(), surface.get(), -width / 2 / scale, -height / 2 / scale);
            cairo_pattern_set_filter(cairo_get_source(context.get()), CAIRO_FILTER_BEST);
            if (isRepeated) {
                cairo_pattern_set_extend(cairo_get_source(context.get()), CAIRO_EXTEND_REPEAT);
                cairo_fill(context.get());
            } else {
                cairo_paint(context.get());
            }
        }
        return std::move(*result);
    }

    Image Load(const Layer& layer, const std::string& rowName, const std::filesystem::path& home,
               const std::string& look) {
        // Takes the source apart step by step. "cups/mug-*:red", met while the look is blue, is
        // mug-blue in the folder art/cups, and red is the look for the sources inside it. A source
        // without a colon hands on the look that it was given.
        std::string source = layer.source.empty() ? rowName.substr(rowName.rfind('/') + 1) : layer.source;
        std::string newLook = look;
        if (auto colon = source.find(':'); colon != source.npos)
            newLook = source.substr(colon + 1), source.resize(colon);
        for (std::size_t at; (at = source.find('*')) != source.npos;) source.replace(at, 1, look);
        auto slash = source.find('/');
        std::filesystem::path from = slash == source.npos ? home : art / source.substr(0, slash);
        if (slash != source.npos) source.erase(0, slash + 1);

        // The order matters. Stretching comes before the outline, so that the line keeps its
        // thickness, and so does the tint, so that the line stays cream.
        Image image = LoadFrom(from, source, layer, rowName, newLook);
        if (layer.stretchedWidth > 0)
            image = Stretched(image, MarginsOf(source, from), layer.stretchedWidth, layer.stretchedHeight);
        // White takes on the tint exactly, black stays black, and alpha stays as it is.
        if (layer.tint)
            for (Pixel& pixel : image.pixels)
                pixel = Scaled(pixel, *layer.tint >> 16 & 255, *layer.tint >> 8 & 255, *layer.tint & 255);
        return layer.isOutlined ? Outlined(image) : std::move(image);
    }

    Image LoadFrom(const std::filesystem::path& from, const std::string& source, const Layer& layer,
                   const std::string& rowName, const std::string& look) {
        // Looks for a composed row first, then a shape, then an object. Without the comparison
        // with rowName, a row such as "cup cup + shine" would draw itself without end.
        const Composed& composed = ComposedIn(from);  // a row may have the name of the shape that it begins with
        // The row's own sources are looked up in the folder of its list, not in that of the
        // feature which uses it.
        if (auto row = composed.find(source); row != composed.end() && source != rowName)
            return Draw(row->second, from, look);
        std::string shape = from / (source + ".svg"), object = objects + "/" + source + ".webp";
        if (std::filesystem::exists(shape)) return usedFiles.insert(shape), LoadShape(shape, layer.width);
        if (!std::filesystem::exists(object)) throw Complaint("there is no " + shape + " and no such object");
        return LoadObject(object);
    }

    // What the list of that folder says of it.
    std::array<int, 4> MarginsOf(const std::string& source, const std::filesystem::path& from) {
        const std::string file = from / "pictures.txt";
        usedFiles.insert(file);
        std::ifstream list(file);
        // The space after the name keeps "cup" from matching "cup-big". Rows without margins are
        // passed over, and a list that can't be opened ends in the same complaint as one without
        // the name.
        for (std::string line; std::getline(list, line);)
            if (line.starts_with(source + " "))
                if (const Row row = ReadRow(line); row.margins != std::array<int, 4>()) return row.margins;
        throw Complaint(fmt::format("{}: {} has no margins to be stretched by", file, source));
    }

    const Composed& ComposedIn(const std::filesystem::path& from) {
        // Each list is read once, when its folder is first asked for; a folder without one is
        // remembered as empty. The references stay good while Draw goes on to other folders, as a
        // map doesn't move its elements.
        auto [found, isNew] = composedIn.try_emplace(from);
        std::string file = from / "composed.txt", line;
        if (!isNew || !std::filesystem::exists(file)) return found->second;
        usedFiles.insert(file);
        for (std::ifstream list(file); std::getline(list, line);)
            if (!line.empty() && line[0] != '#') {
                Row row = ReadRow(line);
                // The last of several rows with the same name counts.
                found->second[row.name] = row;
            }
        return found->second;
    }

    std::filesystem::path folder, art;
    std::string objects;
    // The lists and shapes that were read, for the dependency rule.
    std::set<std::string> usedFiles;
    std::map<std::filesystem::path, Composed> composedIn;
};

// Pages are drawn at down to an eighth of their size.  So pictures lie on a grid of 8 with 8 pixels between them, and
// no smaller version of a page mixes two of them.
constexpr int grid = 8, levels = 4, largest = 2048, tallest = 1024;

// A picture and its place on the page, which Pack sets. It points to its row, so the page's rows
// must outlive it and must not move.
struct Placed {
    const Row* row;
    Image image;
    int x = 0, y = 0;
};

// Each picture goes as high up as it can, the tallest first.  Returns the height that is needed.
static int Pack(std::span<Placed> all, int width) {
    // Sorts pointers, so the pictures themselves keep the order of the list. That lets WritePages
    // try the first few of them again and again.
    std::vector<Placed*> pictures;
    for (Placed& picture : all) pictures.push_back(&picture);
    std::ranges::sort(pictures, std::greater(),
                      [](auto* picture) { return std::pair(picture->image.height, picture); });
    // The first free row of each column, both counted in cells of the grid. Starting at 1 leaves 8
    // pixels free at the top, and the search below starts at column 1 to do the same at the left.
    std::vector<int> used(std::size_t(width / grid), 1);  // in each column
    for (Placed* picture : pictures) {
        // The cells that the picture touches and one more as a gap: 20 pixels give 35 / 8 = 4
        // cells, three for the picture and one free.
        int across = (picture->image.width + 2 * grid - 1) / grid, down = (picture->image.height + 2 * grid - 1) / grid;
        auto place = used.end();
        int y = largest;
        // The picture has to lie below the deepest of the columns it covers. Among equally high
        // places the leftmost wins.
        for (auto column = used.begin() + 1; used.end() - column >= across; ++column)
            if (int top = *std::max_element(column, column + across); top < y) place = column, y = top;
        // Too wide for this page. The result is more than any page may have, so callers need no
        // other sign.
        if (place == used.end()) return largest + 1;
        std::fill_n(place, across, y + down);
        picture->x = int(place - used.begin()) * grid, picture->y = y * grid;
    }
    return *std::ranges::max_element(used) * grid;
}

// What lies around a picture shows at its edges when it is scaled: its other side where it repeats, else its own edge,
// so that a picture that is opaque up to its edge does not fade out there.
static void Copy(Placed& picture, Image& page) {
    // A repeating picture gets 4 pixels around it, any other 2. With 8 between pictures, even two
    // repeating neighbours just meet and don't overwrite each other.
    Image& image = picture.image;
    int around = picture.row->isAcross ? grid / 2 : grid / 4;
    // For a size of 10, the position -1 is read from 9 and 10 from 0 where the picture repeats;
    // otherwise they are read from 0 and 9.
    auto source = [](int at, int size, bool repeats) {
        return repeats ? (at + size) % size : std::clamp(at, 0, size - 1);
    };
    for (int y = -around; y < image.height + around; ++y)
        for (int x = -around; x < image.width + around; ++x)
            page.At(picture.x + x, picture.y + y) =
                image.At(source(x, image.width, picture.row->isAcross), source(y, image.height, picture.row->isDown));
}

static Image Halved(Image& page) {
    Image half(page.width / 2, page.height / 2);
    for (int y = 0; y < half.height; ++y)
        for (int x = 0; x < half.width; ++x) {
            Pixel four[] = {page.At(2 * x, 2 * y), page.At(2 * x + 1, 2 * y), page.At(2 * x, 2 * y + 1),
                            page.At(2 * x + 1, 2 * y + 1)};
            for (int shift = 0; shift < 32; shift += 8) {
                // Starting at 2 rounds the quarter to the nearest. Since the colours are
                // multiplied by alpha, transparent pixels don't tint the average.
                Pixel sum = 2;
                for (Pixel pixel : four) sum += pixel >> shift & 255;
                half.At(x, y) |= sum / 4 << shift;
            }
        }
    return half;
}

static void Write(const std::string& name, std::span<Placed> pictures, const std::string& directory,
                  std::ostream& index) {
    // Doubles the width until the page is no higher than wide. Every Pack sets the places anew, so
    // the last call, at the final width, is the one that counts.
    int width = 256;
    while (Pack(pictures, width) > width && width < largest) width *= 2;
    int height = Pack(pictures, width);
    auto right = [](const Placed& picture) { return picture.x + picture.image.width; };
    // Cuts off the unused right side but leaves at least 8 pixels: a right edge at 100 gives 115 /
    // 8 * 8 = 112. A multiple of 8 can be halved three times without a remainder.
    width = (right(*std::ranges::max_element(pictures, {}, right)) + 2 * grid - 1) / grid * grid;
    if (height > largest) throw Complaint(pictures[0].row->name + " is too large for a page");

    Image pixels(width, height);
    for (Placed& picture : pictures) Copy(picture, pixels);
    index << fmt::format("page {} {} {} {}\n", name, width, height, levels);
    for (const Placed& picture : pictures) {
        const Row& row = *picture.row;
        index << fmt::format("{} {} {} {} {} {} {} {} {} {} {} {}\n", row.name, picture.x, picture.y,
                             picture.image.width, picture.image.height, row.margins[0], row.margins[1], row.margins[2],
                             row.margins[3], int(row.isHollow), int(row.isAcross), int(row.isDown));
    }

    // The levels follow each other from the largest down, without a header; a reader needs the
    // sizes from the index. A page of 256 x 128 takes 32768 + 8192 + 2048 + 512 pixels of 4 bytes
    // each.
    std::ofstream file(directory + "/" + name + ".pixels", std::ios::binary);
    for (int level = 0; level < levels; ++level) {
        if (level > 0) pixels = Halved(pixels);
        file.write(reinterpret_cast<const char*>(pixels.pixels.data()), std::streamsize(pixels.pixels.size() * 4));
    }
    // Failures to open or to write show up here.
    if (!file.flush()) throw Complaint("could not write to " + directory);
}

// A page goes on on further ones when it is full.  The game loads only those that it shows something of.
static void WritePages(const std::string& name, std::span<Placed> pictures, const std::string& directory,
                       std::ostream& index) {
    for (int number = 1; !pictures.empty(); ++number) {
        // A page takes at least one picture, so the loop ends and a single one may be taller than
        // the usual limit. More are added in halving steps: if 5 of 6 fit, 1 + 4 fits, 2 more are
        // too many to try, and 1 more does not fit.
        std::size_t count = 1;
        for (std::size_t more = std::bit_floor(pictures.size()); more > 0; more /= 2)
            if (count + more <= pictures.size() && Pack(pictures.first(count + more), largest) <= tallest)
                count += more;
        Write(fmt::format("{}-{}", name, number), pictures.first(count), directory, index);
        pictures = pictures.subspan(count);
    }
}

// Reports a failure with its place and goes on, so that one run names every mistake.
class Complaints {
public:
    // Anything derived from std::exception counts, so a number that can't be parsed is reported
    // like a Complaint.
    void Guard(const std::string& place, const std::function<void()>& work) {
        try {
            work();
        } catch (const std::exception& error) {
            std::cerr << place << ": " << error.what() << "\n";
            isEmpty = false;
        }
    }

    bool isEmpty = true;
};

// Rows before the first "page" line go to a page named after the feature; "page NAME" starts
// feature.NAME. A list that can't be opened throws, while a bad line is only reported.
static std::vector<Page> ReadList(const std::string& file, const std::string& feature, const std::string& objects,
                                  Complaints& complaints) {
    std::ifstream list(file);
    if (!list) throw Complaint("could not read " + file);
    std::vector<Page> pages = {{feature, {}}};
    std::string line;
    for (int number = 1; std::getline(list, line); ++number) {
        if (line.empty() || line[0] == '#') continue;
        complaints.Guard(fmt::format("{}:{}", file, number), [&] {
            if (line.starts_with("page ")) return pages.push_back({feature + "." + line.substr(5), {}});
            // The line is read completely before its first row is added, so a bad one adds
            // nothing.
            for (const Row& row : line.starts_with("emoji ") ? ReadEmoji(line, objects) : std::vector{ReadRow(line)})
                pages.back().rows.push_back(row);
        });
    }
    return pages;
}

static void WriteText(const std::string& file, const std::string& text) {
    // The flush makes a full disk show up here and not go unnoticed when the file closes.
    if (!(std::ofstream(file) << text).flush()) throw Complaint("could not write " + file);
}

// The rule by which the build knows when to bake a feature again.
static std::string DependencyRule(const std::string& target, const std::set<std::string>& sources) {
    // Make would end a name at a space and begin a comment at a #, so both get a backslash before
    // them.
    auto escaped = [](const std::string& path) {
        std::string result;
        for (char letter : path)
            result += letter == ' ' || letter == '#' ? std::string{'\\', letter} : std::string{letter};
        return result;
    };
    std::string rule = escaped(target) + ":";
    for (const std::string& source : sources) rule += " " + escaped(source);
    return rule + "\n";
}

static bool DrawFeature(const std::filesystem::path& folder, const std::string& art, const std::string& objects,
                        const std::string& out) {
    // The last part of the path names the feature, so the folder must come without a slash at its
    // end.
    std::string feature = folder.filename(), list = folder / "pictures.txt";
    std::filesystem::create_directories(out);
    Complaints complaints;
    Artist artist(folder, art, objects);
    std::ostringstream index;
    // The list of pages lives as long as this loop, which the pointers to its rows rely on.
    for (const Page& page : ReadList(list, feature, objects, complaints)) {
        std::vector<Placed> pictures;
        for (const Row& row : page.rows)
            complaints.Guard(list + ": " + row.name, [&] { pictures.push_back({&row, artist.Draw(row)}); });
        complaints.Guard(list, [&] { WritePages(page.name, pictures, out, index); });
    }
    // Without a new index the build still sees the feature as unfinished, even if some pages were
    // written already.
    if (!complaints.isEmpty) return false;

    std::string indexFile = out + "/" + feature + ".index";
    std::set<std::string> sources = artist.UsedFiles();
    sources.insert(list);
    WriteText(out + "/" + feature + ".d", DependencyRule(indexFile, sources));
    // Written last, since it is the target of the rule: once it is there, so is the rest.
    WriteText(indexFile, index.str());
    return true;
}

// Refuses a name that is defined twice, of a picture or of a page.
static bool JoinIndexes(const std::string& out, std::span<const std::string> indexes) {
    Complaints complaints;
    std::map<std::string, std::string> listOfName;
    std::string joined;
    for (const std::string& file : indexes) {
        // From "out/menu.index" to "art/menu/pictures.txt", so that a complaint names the list
        // that has to be changed.
        std::string list = fmt::format("art/{}/pictures.txt", std::filesystem::path(file).stem().string());
        std::ifstream index(file);
        if (!index) throw Complaint("could not read " + file);
        for (std::string line; std::getline(index, line); joined += line + "\n")
            complaints.Guard(list, [&] {
                // For a page the search starts after "page ", so the name is "page menu-1", and a
                // picture called menu-1 doesn't clash with it.
                std::string name = line.substr(0, line.find(' ', line.starts_with("page ") ? 5 : 0));
                if (auto [first, isNew] = listOfName.emplace(name, list); !isNew)
                    throw Complaint(fmt::format("\"{}\" is already defined in {}", name, first->second));
            });
    }
    if (complaints.isEmpty) WriteText(out, joined);
    return complaints.isEmpty;
}

int main(int count, char** values) try {
    std::vector<std::string> arguments(values + 1, values + count);
    // The program's name, "draw" and its four arguments make 6. Success is true and has to become
    // exit code 0, hence the negation; failures give 1 and wrong usage 2.
    if (count == 6 && arguments[0] == "draw")
        return !DrawFeature(arguments[1], arguments[2], arguments[3], arguments[4]);
    if (count > 3 && arguments[0] == "join") return !JoinIndexes(arguments[1], std::span(arguments).subspan(2));
    std::cerr << "bake draw FOLDER ART OBJECTS OUT\nbake join OUT INDEX...\n";
    return 2;
} catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
}

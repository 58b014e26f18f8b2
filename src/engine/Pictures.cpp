/*
 * Keeps pictures by name, with a stack of entries for each: the owner who came last wins, and
 * removing it uncovers the one below. Packs bring an index of parts of large pages, while single
 * files are only noted and are read when TryFind first needs them. Find always gives a picture, if
 * need be an empty one, and remembers the name as missing. Decoding yields colours multiplied by
 * alpha, followed by smaller versions for shrunk drawing.
 */
#include "Pictures.h"

#include "Resources.h"

#include <SDL_image.h>
#include <cstring>
#include <fstream>
#include <sstream>

// Turns pixels into fractions of the texture: a part 50 wide at x 100 of a texture 200 wide gets
// uv.x 0.5 and uv.width 0.25.
Picture CutPicture(const std::string& name, const std::shared_ptr<Texture>& texture, const Rect& part) {
    float width = float(texture->width), height = float(texture->height);
    return {.name = name,
            .texture = texture,
            .uv = {part.x / width, part.y / height, part.width / width, part.height / height},
            .size = part.Size()};
}

// The rest of a line "page NAME WIDTH HEIGHT LEVELS".  A pack's index is outside input.
static std::shared_ptr<Texture> ReadPage(std::istream& index, const Resources& files) {
    constexpr int longestSide = 16384, mostLevels = 15;
    Texture page;
    std::string name;
    index >> name >> page.width >> page.height >> page.levels;
    auto file = files.Find(name, ".pixels");
    // Width and height are 0 if the line breaks off or holds no number there, so this refuses them
    // too.
    bool isSound = std::min({page.width, page.height, page.levels}) > 0
                   && std::max(page.width, page.height) <= longestSide && page.levels <= mostLevels;
    if (!file || !isSound) return nullptr;
    // Only the path is kept; the pixels are not read here.
    page.file = *file;
    return std::make_shared<Texture>(std::move(page));
}

void Pictures::AddBaked(const std::string& directory, const std::string& owner) {
    Resources files(directory);
    std::istringstream index(files.ReadText("index", "").value_or(""));
    std::shared_ptr<Texture> page;
    std::string name;
    // A picture's line has its name, x, y, width and height, four margins and three flags of 0 or
    // 1. It belongs to the page named last; "page" itself can't be the name of a picture.
    while (index >> name)
        if (name == "page") {
            if (!(page = ReadPage(index, files))) break;
        } else if (page) {
            Rect part;
            index >> part.x >> part.y >> part.width >> part.height;
            Picture picture = CutPicture(name, page, part);
            index >> picture.left >> picture.top >> picture.right >> picture.bottom;
            index >> picture.isHollow >> picture.repeatsAcross >> picture.repeatsDown;
            // A stream that has failed stays so, which makes one check enough for all the numbers
            // above. Without a page the loop ends and the error is logged; pictures added before
            // remain.
            if (!index || part.width < 1 || part.height < 1) page = nullptr;
            if (!page) break;
            Add(std::move(picture), owner);
        }
    if (!page) Log(LogLevel::Error, directory + "/index is missing or broken: there are few pictures");
}

void Pictures::AddFolder(const std::filesystem::path& folder, const std::string& owner) {
    Resources files(folder);
    // The index comes first: a single file of the same name and owner then replaces the baked
    // picture. Among the extensions the last, .png, wins in the same way.
    if (files.Find("index", "")) AddBaked(folder, owner);
    for (const char* extension : {".jpg", ".jpeg", ".webp", ".png"})
        for (const std::string& name : files.List("", extension))
            if (auto file = files.Find(name, extension)) AddFile(name, *file, owner);
}

void Pictures::AddFile(const std::string& name, const std::filesystem::path& file, const std::string& owner) {
    Put(name, {owner, nullptr, file});
}

void Pictures::Add(Picture picture, const std::string& owner) {
    auto shared = std::make_shared<const Picture>(std::move(picture));
    Put(shared->name, {owner, shared, {}});
}

void Pictures::Put(const std::string& name, Entry entry) {
    std::vector<Entry>& stack = entries[name];
    // One entry for each owner: adding a name again replaces the owner's old entry and moves it to
    // the top.
    std::erase_if(stack, [&](const Entry& other) { return other.owner == entry.owner; });
    stack.push_back(std::move(entry));
    // The name exists now, so Find must no longer report it, and would warn anew if it were
    // removed.
    missing.erase(name);
    changed.Raise();
}

void Pictures::Remove(const std::string& owner) {
    for (auto& [name, stack] : entries) std::erase_if(stack, [&](const Entry& entry) { return entry.owner == owner; });
    std::erase_if(entries, [](const auto& named) { return named.second.empty(); });
    changed.Raise();
}

static std::shared_ptr<const Picture> ReadPictureFile(const std::string& name, const std::filesystem::path& file) {
    std::ostringstream bytes;
    // A file that can't be opened leaves this empty, which then fails to decode like a broken one.
    bytes << std::ifstream(file, std::ios::binary).rdbuf();
    auto texture = DecodePicture(bytes.view());
    if (!texture) {
        Log(LogLevel::Warn, "the file of the picture \"" + name + "\" cannot be read");
        return nullptr;
    }
    return std::make_shared<Picture>(CutPicture(name, texture, {0, 0, float(texture->width), float(texture->height)}));
}

std::shared_ptr<const Picture> Pictures::TryFind(const std::string& name) const {
    auto found = entries.find(name);
    if (found == entries.end()) return nullptr;
    for (const Entry& entry : std::views::reverse(found->second)) {
        // Taking the path out makes this the only attempt, even when it fails. The entry then
        // stays without a picture, and the next one below is used.
        if (!entry.file.empty()) entry.picture = ReadPictureFile(name, std::exchange(entry.file, {}));
        if (entry.picture) return entry.picture;
    }
    return nullptr;
}

std::shared_ptr<const Picture> Pictures::Find(const std::string& name) {
    if (auto picture = TryFind(name)) return picture;
    auto& picture = missing[name];
    if (!picture) {
        Log(LogLevel::Warn, "there is no picture \"" + name + "\"");
        picture = std::make_shared<Picture>(Picture{.name = name, .texture = {}, .uv = {}, .size = {128, 128}});
    }
    return picture;
}

std::vector<std::string> Pictures::Missing() const {
    std::vector<std::string> names;
    for (auto& [name, picture] : missing) names.push_back(name);
    std::ranges::sort(names);
    return names;
}

int Pictures::CountTextures() const {
    // Pictures of one page share its texture, which counts once. Files that nobody has asked for
    // yet don't count.
    std::set<const Texture*> textures;
    for (auto& [name, stack] : entries)
        for (const Entry& entry : stack)
            if (entry.picture && entry.picture->texture) textures.insert(entry.picture->texture.get());
    return int(textures.size());
}

using Surface = std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)>;

// The surface borrows the pixels without copying them: they must outlive it and must not move
// meanwhile.
static Surface SurfaceOver(const std::uint32_t* pixels, int width, int height) {
    return {SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint32_t*>(pixels), width, height, 32, width * 4,
                                               SDL_PIXELFORMAT_ARGB8888),
            SDL_FreeSurface};
}

// A driver could make them, too, but a software one needs 60 ms for the first.
static void AddSmallerVersions(Texture& picture) {
    int width = picture.width, height = picture.height;
    // Up to four versions with the first: 100 x 60 is followed by 50 x 30, 25 x 15 and 12 x 7. It
    // ends earlier at a side of 1, whose half would be 0.
    for (std::size_t larger = 0; picture.levels < 4 && std::min(width, height) > 1; ++picture.levels) {
        const std::size_t smaller = picture.pixels.size();
        // Before the surfaces are made, since growing may move the pixels they point to.
        picture.pixels.resize(smaller + std::size_t(width / 2) * std::size_t(height / 2));
        Surface from = SurfaceOver(&picture.pixels[larger], width, height);
        width /= 2, height /= 2;
        Surface to = SurfaceOver(&picture.pixels[smaller], width, height);
        // Leaves out the last column or row of an odd side, so that each new pixel stands for
        // exactly 2 x 2 old ones: of 25 x 15, 24 x 14 are used.
        const SDL_Rect evenPart{0, 0, width * 2, height * 2};
        SDL_SoftStretchLinear(from.get(), &evenPart, to.get(), nullptr);
        larger = smaller;
    }
}

std::shared_ptr<Texture> DecodePicture(std::string_view file) {
    Surface decoded(IMG_Load_RW(SDL_RWFromConstMem(file.data(), int(file.size())), 1), SDL_FreeSurface);
    Surface surface(decoded ? SDL_ConvertSurfaceFormat(decoded.get(), SDL_PIXELFORMAT_ARGB8888, 0) : nullptr,
                    SDL_FreeSurface);
    if (!surface) return nullptr;
    auto texture = std::make_shared<Texture>(Texture{.width = surface->w, .height = surface->h});
    for (int y = 0; y < surface->h; ++y) {
        // Rows are found by the pitch, as a surface may have padding behind each.
        auto* row = static_cast<const char*>(surface->pixels) + std::size_t(y) * std::size_t(surface->pitch);
        for (int x = 0; x < surface->w; ++x) {
            std::uint32_t pixel = reinterpret_cast<const std::uint32_t*>(row)[x], alpha = pixel >> 24;
            // Adding 127 rounds to the nearest: 201 at alpha 128 is 100.9 and becomes 101.
            auto scaled = [&](int shift) { return ((pixel >> shift & 255) * alpha + 127) / 255 << shift; };
            texture->pixels.push_back(alpha << 24 | scaled(16) | scaled(8) | scaled(0));
        }
    }
    AddSmallerVersions(*texture);
    return texture;
}

// The library takes no notice of a write that fails, so it encodes into memory.
static std::optional<std::string> EncodePng(const Texture& picture) {
    std::string bytes;
    SDL_RWops memory{};
    memory.hidden.unknown.data1 = &bytes;
    memory.seek = [](SDL_RWops* self, Sint64, int) {
        // Bytes are only ever appended, so the position is the size, wherever the library wants to
        // go.
        return Sint64(static_cast<std::string*>(self->hidden.unknown.data1)->size());
    };
    memory.write = [](SDL_RWops* self, const void* data, std::size_t size, std::size_t count) {
        static_cast<std::string*>(self->hidden.unknown.data1)->append(static_cast<const char*>(data), size * count);
        return count;
    };
    // Covers the first width x height pixels, so the smaller versions behind them are not saved.
    Surface surface = SurfaceOver(picture.pixels.data(), picture.width, picture.height);
    // The 0 keeps the library from closing `memory`, which lives on the stack.
    bool isEncoded = surface && IMG_SavePNG_RW(surface.get(), &memory, 0) == 0;
    return isEncoded ? std::optional(std::move(bytes)) : std::nullopt;
}

bool SavePicture(const Texture& picture, const std::string& file) {
    std::optional<std::string> bytes = EncodePng(picture);
    if (!bytes) return false;
    std::ofstream stream(file, std::ios::binary);
    stream << *bytes;
    // Writes out what is still buffered: a full disk may show only here, so the check has to come
    // after it.
    stream.close();
    // Puts the reason where SDL_GetError finds it, as it does for errors of SDL itself.
    if (!stream) SDL_SetError("%s", std::strerror(errno));
    return bool(stream);
}

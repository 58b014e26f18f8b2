#include "Pictures.h"

#include <SDL_image.h>
#include <cairo.h>
#include <fstream>

Picture CutPicture(const std::string& name, const std::shared_ptr<Texture>& texture, const Rect& part) {
    float width = float(texture->width), height = float(texture->height);
    return {.name = name,
            .texture = texture,
            .uv = {part.x / width, part.y / height, part.width / width, part.height / height},
            .size = part.Size()};
}

static void ReadPage(const std::string& file, Texture& texture) {
    std::size_t size = 0;
    for (int level = 0; level < texture.levels; ++level)
        size += std::size_t(texture.width >> level) * std::size_t(texture.height >> level);
    texture.pixels.resize(size);
    std::ifstream stream(file, std::ios::binary);
    if (!stream.read(reinterpret_cast<char*>(texture.pixels.data()), std::streamsize(size * 4)))
        throw DataError(file + ": too short or unreadable");
}

void Pictures::AddBaked(const std::string& directory) {
    std::ifstream index(directory + "/index");
    std::shared_ptr<Texture> page;
    std::string name;
    while (index >> name)
        if (name == "page") {
            page = std::make_shared<Texture>();
            index >> name >> page->width >> page->height >> page->levels;
            page->load = [file = directory + "/" + name + ".pixels"](Texture& texture) { ReadPage(file, texture); };
        } else if (page) {
            Rect part;
            index >> part.x >> part.y >> part.width >> part.height;
            Picture picture = CutPicture(name, page, part);
            index >> picture.left >> picture.top >> picture.right >> picture.bottom;
            index >> picture.repeatsAcross >> picture.repeatsDown;
            Add(std::move(picture));
        }
    if (!page || !index.eof()) Log(LogLevel::Error, directory + "/index is missing or broken: there are few pictures");
}

void Pictures::Add(Picture picture) {
    std::string name = picture.name;
    pictures[name] = std::make_shared<Picture>(std::move(picture));
}

std::shared_ptr<const Picture> Pictures::TryFind(const std::string& name) const {
    auto found = pictures.find(name);
    return found == pictures.end() ? nullptr : found->second;
}

static void DrawPlaceholder(const std::string& name, Texture& texture) {
    texture.pixels.resize(std::size_t(texture.width) * std::size_t(texture.height));
    auto* data = reinterpret_cast<unsigned char*>(texture.pixels.data());
    cairo_surface_t* surface = cairo_image_surface_create_for_data(data, CAIRO_FORMAT_ARGB32, texture.width,
                                                                   texture.height, texture.width * 4);
    cairo_t* context = cairo_create(surface);
    std::size_t hash = std::hash<std::string>()(name);
    cairo_set_source_rgb(context, 0.5 + double(hash % 7) / 14, 0.5 + double(hash / 7 % 7) / 14, 0.9);
    cairo_paint(context);
    cairo_set_source_rgb(context, 0.2, 0.1, 0.2);
    cairo_set_font_size(context, 20);
    cairo_text_extents_t extents;
    cairo_text_extents(context, name.c_str(), &extents);
    double shrink = std::min(1.0, (texture.width - 8) / extents.x_advance);
    cairo_translate(context, (texture.width - extents.x_advance * shrink) / 2, texture.height / 2.0 + 7 * shrink);
    cairo_scale(context, shrink, shrink);
    cairo_show_text(context, name.c_str());
    cairo_destroy(context);
    cairo_surface_destroy(surface);
}

std::shared_ptr<const Picture> Pictures::Find(const std::string& name) {
    if (auto picture = TryFind(name)) return picture;
    Log(LogLevel::Warn, "there is no picture \"" + name + "\"");
    auto box = std::make_shared<Texture>(Texture{.width = 128, .height = 128});
    box->load = [name](Texture& texture) { DrawPlaceholder(name, texture); };
    Add(CutPicture(name, box, {0, 0, 128, 128}));
    return TryFind(name);
}

std::shared_ptr<Texture> DecodePicture(std::string_view file) {
    using Surface = std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)>;
    Surface decoded(IMG_Load_RW(SDL_RWFromConstMem(file.data(), int(file.size())), 1), SDL_FreeSurface);
    Surface surface(decoded ? SDL_ConvertSurfaceFormat(decoded.get(), SDL_PIXELFORMAT_ARGB8888, 0) : nullptr,
                    SDL_FreeSurface);
    if (!surface) return nullptr;
    auto texture = std::make_shared<Texture>(Texture{.width = surface->w, .height = surface->h});
    for (int y = 0; y < surface->h; ++y) {
        auto* row = static_cast<const char*>(surface->pixels) + std::size_t(y) * std::size_t(surface->pitch);
        for (int x = 0; x < surface->w; ++x) {
            std::uint32_t pixel = reinterpret_cast<const std::uint32_t*>(row)[x], alpha = pixel >> 24;
            auto scaled = [&](int shift) { return ((pixel >> shift & 255) * alpha + 127) / 255 << shift; };
            texture->pixels.push_back(alpha << 24 | scaled(16) | scaled(8) | scaled(0));
        }
    }
    return texture;
}

#include "Pictures.h"

#include <SDL_image.h>
#include <fstream>

Picture CutPicture(const std::string& name, const std::shared_ptr<Texture>& texture, const Rect& part) {
    float width = float(texture->width), height = float(texture->height);
    return {.name = name,
            .texture = texture,
            .uv = {part.x / width, part.y / height, part.width / width, part.height / height},
            .size = part.Size()};
}

void Pictures::AddBaked(const std::string& directory) {
    std::ifstream index(directory + "/index");
    std::shared_ptr<Texture> page;
    std::string name;
    while (index >> name)
        if (name == "page") {
            page = std::make_shared<Texture>();
            index >> name >> page->width >> page->height >> page->levels;
            page->file = directory + "/" + name + ".pixels";
        } else if (page) {
            Rect part;
            index >> part.x >> part.y >> part.width >> part.height;
            Picture picture = CutPicture(name, page, part);
            index >> picture.left >> picture.top >> picture.right >> picture.bottom;
            index >> picture.isHollow >> picture.repeatsAcross >> picture.repeatsDown;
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

bool SavePicture(const Texture& picture, const std::string& file) {
    auto* pixels = const_cast<std::uint32_t*>(picture.pixels.data());
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(pixels, picture.width, picture.height, 32,
                                                              picture.width * 4, SDL_PIXELFORMAT_ARGB8888);
    bool isSaved = surface && IMG_SavePNG(surface, file.c_str()) == 0;
    SDL_FreeSurface(surface);
    return isSaved;
}

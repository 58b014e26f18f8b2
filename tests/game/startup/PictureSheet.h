#pragma once
#include "engine/Pictures.h"

#include <SDL_image.h>

// Pictures of one size, laid side by side into one file.
struct PictureSheet {
    int columns = 6;
    int gap = 0;                 // between the columns, white
    int firstRow = 0, rows = 0;  // the part of each picture that is shown; 0: all of its rows
    std::vector<std::shared_ptr<Texture>> pictures;

    // A PNG or a JPEG, as the name says.  Gives what main() has to return.
    int Save(const std::string& file, int quality = 90) const {
        if (pictures.empty()) return fmt::print(stderr, "There is no picture to save\n"), 1;
        const int count = int(pictures.size()), across = std::min(columns, count);
        const int width = pictures[0]->width, height = rows ? rows : pictures[0]->height;
        auto surface = [](void* pixels, int width, int height) {
            return SDL_CreateRGBSurfaceWithFormatFrom(pixels, width, height, 32, width * 4, SDL_PIXELFORMAT_RGB888);
        };
        const int sheetWidth = across * (width + gap), sheetHeight = (count + across - 1) / across * height;
        std::vector<std::uint32_t> white(std::size_t(sheetWidth) * std::size_t(sheetHeight), 0xffffffff);
        SDL_Surface* sheet = surface(white.data(), sheetWidth, sheetHeight);
        for (int i = 0; i < count; ++i) {
            SDL_Surface* picture = surface(pictures[std::size_t(i)]->pixels.data() + firstRow * width, width, height);
            SDL_Rect place{i % across * (width + gap) + gap / 2, i / across * height, 0, 0};
            SDL_BlitSurface(picture, nullptr, sheet, &place);
            SDL_FreeSurface(picture);
        }
        const bool isPng = file.ends_with(".png");
        const int result = isPng ? IMG_SavePNG(sheet, file.c_str()) : IMG_SaveJPG(sheet, file.c_str(), quality);
        SDL_FreeSurface(sheet);
        if (result != 0) fmt::print(stderr, "{}: {}\n", file, SDL_GetError());
        return result != 0;
    }
};

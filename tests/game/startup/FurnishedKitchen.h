#pragma once
#include "engine/Screen.h"
#include "game/content/QJContentSystem.h"
#include "game/framework/Refs.h"
#include "game/kitchen/room/KitchenCustomizationItem.h"
#include "game/startup/Game.h"

// The room behind home by itself, in a whole game: three pages of 1080, the middle one in the middle.
struct FurnishedKitchen {
    explicit FurnishedKitchen(const std::string& build) : game({.data = "data", .art = build + "/art"}) {
        game.StartServices();
        for (const char* look : {"DIRTY", "CLASSIC", "COASTAL", "MODERN1", "FARMHOUSE", "DINER"})
            Project().ContentSystem->ContentPackManager.AddPackWithPath(
                fmt::format("{}/packs/made/KITCHEN_{}_ASSETS", build, look));
        room.anchor = {{0, 0}, {1, 1}};
        for (const char* layer : {"Back", "Front"})
            LoadObject(fmt::format("Prefabs/Environments/Home/Kitchen{}", layer), &room);
    }

    // Each slot in the look that the function names: the n-th slot in "Coastal".
    void Furnish(const std::function<std::string(int)>& lookOf) {
        static const std::set<std::string> dirtyOnes = {"Wallpaper", "Tiles", "Worktop", "Cabinet", "Window"};
        for (auto& item : room.GetAll<KitchenCustomizationItem>()) {
            int number = int(item->CustomizationCategory);
            std::string slot = NamesOf(item->CustomizationCategory).names[std::size_t(number)], look = lookOf(number);
            std::string key = look != "Dirty" ? slot : slot + (dirtyOnes.contains(slot) ? "Dirty" : "Old");
            item->LoadSprite({.basePath = fmt::format("Kitchen/{}/_{}", look, key)}, 0);
        }
    }

    Game game;
    SceneObject& room = SceneObject::Create("room");
};

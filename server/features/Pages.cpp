// The pages that the game opens in the player's browser: files of content/pages.
#include "server/World.h"

// The path is a template argument, so each page gets a plain function of its own that fits the
// route table. The bytes go out unchanged.
template<const char* file> static Answer ShowPage(World& world, const Call&) {
    auto* page = world.content.Find(file);
    if (!page) throw Refusal{404, "no such page"};
    const bool isStyle = std::string_view(file).ends_with(".css");
    return {.type = isStyle ? "text/css" : "text/html; charset=utf-8", .bytes = page->bytes};
}

// These must be named arrays: a string literal can't be a template argument for a pointer.
static constexpr char terms[] = "pages/terms.html", friends[] = "pages/friends.html", games[] = "pages/games.html",
                      prizes[] = "pages/prizes.html", store[] = "pages/store.html", support[] = "pages/support.html",
                      style[] = "pages/style.css";

// ShowPage doesn't look at {game} or {prize}, so every game and every prize gets the same page.
extern const ServerFeature pagesFeature = {
    .name = "pages",
    .routes =
        {
            {"GET /terms", &ShowPage<terms>, Access::Browser},
            {"GET /friends", &ShowPage<friends>, Access::Browser},
            {"GET /games/{game}", &ShowPage<games>, Access::Browser},
            {"GET /prizes/{prize}", &ShowPage<prizes>, Access::Browser},
            {"GET /store", &ShowPage<store>, Access::Browser},
            {"GET /support", &ShowPage<support>, Access::Browser},
            {"GET /style.css", &ShowPage<style>, Access::Browser},
        },
};

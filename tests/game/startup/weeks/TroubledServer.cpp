/*
 * Moves the server's clock along with the player's, and has failures begin and end and new
 * downloads appear at times on that clock. Follow is the only place where due times are looked at,
 * so nothing ends or is published by time until it is called again. MakeTrouble replaces whatever
 * trouble was there before, and all access to the server's world goes through With.
 */
#include "TroubledServer.h"

#include "packages/FileManagement/FileSystem.h"

namespace fs = std::filesystem;

void TroubledServer::Follow(std::int64_t time) {
    now = time;
    const auto behind = now - With([](World& world) { return world.Now().ToEpochSeconds(); });
    // The server's clock is only moved forward. If it is ahead already, it stays as it is.
    if (behind > 0) AdvanceClock(std::chrono::seconds(behind));
    // A time that isn't set counts as the largest number, and so is not reached.
    if (now >= endOfTrouble.value_or(INT64_MAX)) EndTrouble();
    if (now >= newPacksDue.value_or(INT64_MAX)) PublishNewPacks();
}

void TroubledServer::MakeTrouble(std::mt19937& random) {
    static constexpr int always = INT_MAX;
    EndTrouble();
    hasTrouble = random() % 3 > 0;
    if (!hasTrouble) return;
    // Drawn once for all kinds below: between 1 and 40 requests are hit before the trouble has
    // used itself up.
    const int times = 1 + int(random() % 40);
    const std::vector<Trouble> kinds[] = {{{.times = times, .gone = true}},
                                          {{.times = times, .status = 503}},
                                          {{.times = times, .seconds = 3}},
                                          {{.times = times, .cut = true}},
                                          {{.times = times, .loseAnswer = true}},
                                          {{.times = 1, .gone = true}},  // the first answer of a start
                                          {{.route = "GET /archives", .times = always, .gone = true},
                                           {.route = "GET /content", .times = always, .gone = true},
                                           {.route = "GET /packs", .times = always, .gone = true}}};
    const auto& troubles = kinds[random() % std::size(kinds)];
    for (const Trouble& trouble : troubles) Add(trouble);
    // Only the last kind has several entries. They have no limit worth the name, so time has to
    // end them: two minutes after the last time that Follow was given.
    if (troubles.size() > 1) endOfTrouble = now + 120;  // then the way to the downloads is open again
}

void TroubledServer::EndTrouble() {
    With([](World& world) { world.troubles.clear(); });
    hasTrouble = false;
    endOfTrouble.reset();
}

// A newer manifest, in which the packs without which no game begins have new addresses.
void TroubledServer::PublishNewPacks() {
    // Cleared first, so that one appointment publishes one edition.
    newPacksDue.reset();
    ++editions;
    const fs::path built = PacksOfTheBuild();
    auto serve = [&](const std::string& file, const std::string& name) {
        std::error_code isThere;
        // Links from an earlier edition are still there. The error code takes up that failure,
        // which would otherwise throw.
        fs::create_symlink(built / file, packs.path + "/" + name, isThere);
    };
    for (const auto& file : fs::directory_iterator(built))
        if (file.path().filename() != "Manifest.json") serve(file.path().filename(), file.path().filename());

    Json manifest = ParseJson(*UnencryptedFileSystem(built).LoadFile("Manifest.json"));
    // Each edition is an hour newer than the one before: the second is dated 02:00 on that day.
    manifest["updated-at"] = (DateTime::FromText("2026-03-01T00:00:00Z") + std::chrono::hours(editions)).ToText();
    for (Json& pack : manifest["dlc-list"]) {
        const std::string name = pack["file-name"], link = pack["link"];
        if (!name.contains("_MATCH_")) continue;
        // What follows the last underscore gives way to the edition: in the second, a_MATCH_x.zip
        // becomes a_MATCH_2.zip. The names come from the build's manifest each time, so the
        // numbers don't pile up.
        const std::string next = fmt::format("{}_{}.zip", name.substr(0, name.rfind('_')), editions);
        serve(name, next);
        pack["file-name"] = next;
        pack["link"] = Replaced(link, name, next);
    }
    if (!UnencryptedFileSystem(packs.path).SaveFile("Manifest.json", PrintJson(manifest)))
        throw std::runtime_error("the new packs can't be served");
    With([&](World& world) { world.packs = packs.path; });
}

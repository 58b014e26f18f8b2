/*
 * Runs a level without a window, for tests to play and to look at. DrawLevel turns a text drawing
 * into a setup, from which the constructor builds engine, playback and controller and lets the
 * board come to rest. A tap goes to the controller, whose update queues view actions with the
 * playback; steps then move all three on until the board is ready. The views are read back as
 * text, to be held against the rules. Each level puts its log sink in front of the former one, so
 * levels must end in the reverse order of their making.
 */
#include "PlayedLevel.h"

#include "../board/Drawing.h"

static BoardContent::ReadFile FilesOf(Engine& engine) {
    return [&engine](const std::string& name) { return engine.resources.ReadText(name, ".json"); };
}

// Reading the views takes longer than most tests, so the shipped ones are read once.
static PlaybackContent PlaybackContentOf(const std::filesystem::path& data, Engine& engine) {
    if (data != "data") return PlaybackContent(FilesOf(engine));
    // Read through the engine of the first level that asks for it; later levels get a copy. Only
    // the path spelled "data" shares it.
    static const PlaybackContent shipped(FilesOf(engine));
    return shipped;
}

static SceneObject& Room() {  // as large as in the game
    auto& shaker = SceneObject::Create("scene").Add<ScreenShakeController>();
    SceneObject& room = SceneObject::Create("room", &shaker.Object());
    room.width = 1008, room.height = 1178;
    shaker.Objects = {&room};
    return room;
}

PlayedLevel::PlayedLevel(const std::filesystem::path& data, std::shared_ptr<const MatchContent> content,
                         LevelSetup setup, Match3UI& match3UI)
    : engine({.data = data}),
      playback(PlaybackContentOf(data, engine), Room(), match3UI),
      controller(std::move(content), std::move(setup), playback, false) {
    // Set after the members are built, so what they log during construction is not among the
    // complaints, while what the settling below brings up is. Every line still goes on to the
    // former sink.
    outerLog = SetLogSink([this](LogLevel level, const std::string& text) {
        if (level >= LogLevel::Warn) complaints += text + "\n";
        outerLog(level, text);
    });
    controller.OnIntroHeraldFinished();
    Settle();
}

PlayedLevel::~PlayedLevel() { SetLogSink(outerLog); }

static std::shared_ptr<const MatchContent> ShippedContent() {
    // The reader refers to resources that end with this block, so the content has to read all it
    // needs while it is being built.
    static auto content = [] {
        Resources resources("data");
        return std::make_shared<MatchContent>([&](auto& name) { return resources.ReadText(name, ".json"); });
    }();
    return content;
}

PlayedLevel::PlayedLevel(LevelSetup setup) : PlayedLevel("data", ShippedContent(), std::move(setup)) {}

PlayedLevel::PlayedLevel(std::string_view board, std::int64_t seed) : PlayedLevel(DrawLevel(board, seed)) {}

PlayedLevel::PlayedLevel(std::string_view board, Match3UI& match3UI)
    : PlayedLevel("data", ShippedContent(), DrawLevel(board, 1), match3UI) {}

void PlayedLevel::Step(float seconds) {
    // The controller comes first, so that what it queues in this frame is already there for the
    // playback's update.
    controller.Update();
    playback.Update(seconds);
    engine.Step(seconds);
}

void PlayedLevel::Settle() {
    do Step();
    while (!controller.IsBoardReady());
}

bool PlayedLevel::BeginTap(GridIndex cell) {
    bool isTaken = controller.OnTapped(cell);
    // Resolves the tap at once but leaves the playback where it is, so the queued actions can
    // still be read from their beginning.
    controller.Update();
    return isTaken;
}

std::vector<std::string> PlayedLevel::Tap(GridIndex cell) {
    BeginTap(cell);
    std::vector<std::string> lines;
    for (auto& [action, start] : playback.director.QueuedActions()) {
        auto [x, y] = action->Entity.Origin();
        lines.push_back(
            fmt::format("{} {},{} {:.3f} {:.3f}", action->GridViewActionType, x, y, start, action->Duration));
    }
    Settle();
    return lines;
}

// A salt bowl or chutney jar that is switched off keeps its look, although hits go on turning it.
static bool IsSwitchedOff(NumericID id, const GridEntityModel& model) {
    const GridEntity* entity = model.TryGet(id);
    // An id that the model has lost does not count as switched off, so a view left behind by it is
    // still found.
    return entity && model.HasProperty(Property::Rotation, *entity)
           && model.GetProperty(Property::DisableInGameBoostTargetRule, *entity);
}

static std::set<std::string> Looks(const GridView& board, const GridEntityModel& model) {
    std::set<std::string> looks;
    for (auto& [id, view] : board.AllEntityViews())
        if (view && view->Object().IsActive() && !IsSwitchedOff({id}, model))
            looks.insert(fmt::format("{} {} at {}, {} cells{}: {}", id, view->Look().name, view->Middle().ToText(),
                                     view->Cells().ToText(), view->isMirrored ? ", mirrored" : "",
                                     view->IsVisible ? view->Shown() : "hidden"));
    return looks;
}

std::string PlayedLevel::DifferencesFromANewBoard() {
    Step();
    const GridEntityModel& model = controller.level.resolver->CurrentResolutionStage().model;
    auto played = Looks(playback.View(), model);
    playback.View().PopulateGridEntityViews(model);
    Step();
    std::string differences;
    // Each look found on both boards is struck from `played`: when nothing is erased the played
    // board lacks it, and what remains in the end was shown there alone.
    for (const std::string& look : Looks(playback.View(), model))
        if (played.erase(look) == 0) differences += "missing: " + look + "\n";
    for (const std::string& look : played) differences += "shown: " + look + "\n";
    return differences;
}

// ---- Drawing ----

static constexpr std::pair<char, const char*> letters[] = {{'R', "Red"},    {'G', "Green"},  {'B', "Blue"},
                                                           {'Y', "Yellow"}, {'O', "Orange"}, {'P', "Purple"}};
static constexpr std::pair<char, const char*> others[] = {{'-', "SpecialLineHorizontalBomb"},
                                                          {'|', "SpecialLineVerticalBomb"},
                                                          {'*', "SpecialAreaBomb"},
                                                          {'c', "SpecialColorBomb"},
                                                          {'X', "StaticBlocker"}};

LevelSetup DrawLevel(std::string_view board, std::int64_t seed) {
    Letters drawn;
    drawn.Define("c = SpecialColorBomb");
    drawn.Define("X = StaticBlocker Health=1");
    for (auto& [letter, color] : letters)
        drawn.Define(fmt::format("{} = SpecialColorBomb SpecialMatchCategory={}", char(std::tolower(letter)), color));
    Letters::Rows rows;
    LevelSetup setup{.seed = seed};
    RawLevelData level{.mode = {.type = "MoveCount", .moves = 99}};
    // The order of these tests matters, as definitions, goals and boosts hold blanks too: a row
    // with blanks is tried after them. In "advert boosts LineBomb" the names begin 7 letters after
    // the b of "boosts", and the first letter of the line picks the set.
    for (const std::string& line : Split(Trimmed(board), "\n"))
        if (line.starts_with("{"))
            FromJson(ParseJson(line), level);
        else if (line.starts_with("boosts ") || line.starts_with("advert boosts "))
            for (const std::string& boost : Words(line.substr(line.find("boosts ") + 7)))
                (line[0] == 'a' ? setup.advertPreGameBoosts : setup.selectedPreGameBoosts)
                    .insert("PreGameBoost" + boost);
        else if (line.contains(" = "))
            drawn.Define(line);
        else if (line.starts_with("goal "))
            level.objectives.push_back(drawn.Goal(line));
        else if (line.contains(' '))
            rows.push_back(Words(line));
        else {
            rows.emplace_back();
            for (char letter : line) rows.back().emplace_back(1, letter);
        }
    // A goal far beyond a few taps, so that a board drawn without one is not won by them.
    if (level.objectives.empty()) level.objectives.push_back(drawn.Goal("goal TriggerSpecial 99 *"));

    RawGridData grid = drawn.ToGrid(rows, {});
    for (auto& [letter, color] : letters)
        grid.distributionSets[0].randomItems.push_back(
            {.entity = {"Token", {}, {{Property::MatchCategory, color}}}, .probability = 1});
    // The spawner goes into the highest cell of the column that is not #. Rows count from the top:
    // with height 5, y 4 is rows[0]. A column of # alone gets none.
    for (int x = 0; x < grid.width; ++x)
        for (int y = grid.height; y-- > 0;) {
            if (rows[std::size_t(grid.height - 1 - y)][std::size_t(x)] == "#") continue;
            grid.tiles.push_back(
                {"SpawnerTile",
                 {{x, y}},
                 {{Property::Direction, Direction::Down}, {Property::SpawnerConfigurationSet, "set"}}});
            break;
        }
    level.gameplay.data.grids.push_back(std::move(grid));
    setup.data = std::move(level);
    return setup;
}

std::string PlayedLevel::Board() const {
    auto& layout = controller.level.resolver->Layout;
    std::string text;
    for (int y = layout.Height; y-- > 0; text += '\n') text += std::string(std::size_t(layout.Width), '.');
    for (auto& [id, view] : playback.View().AllEntityViews()) {
        if (!view || !view->Object().IsActive()) continue;
        Vec2 place = view->GetTokenLocalPosition();
        char letter = '?';
        for (auto& [each, color] : letters)
            if (view->Look().name == std::string("Token") + color) letter = each;
        for (auto& [each, name] : others)
            if (view->Look().name == name) letter = each;
        int x = (int)std::round(place.x), y = (int)std::round(place.y);
        // A view between cells leaves the dot as it is. A line is Width + 1 letters long with its
        // break: on 3 x 2, cell 1,0 is (2 - 1 - 0) * 4 + 1 = 5.
        if (layout.IsValidCoordinate({x, y}) && place == Vec2(float(x), float(y)))
            text[std::size_t((layout.Height - 1 - y) * (layout.Width + 1) + x)] = letter;
    }
    return text;
}

// An empty kind keeps all lines; "SpawnEntity 2,1" picks out a cell as well.
std::string Lines(const std::vector<std::string>& lines, std::string_view kind) {
    std::string text;
    for (auto& line : lines)
        if (line.starts_with(kind)) text += line + "\n";
    return text;
}

/*
 * Plays a level without a screen and reports it as JSON, and finds the data files for this. The
 * constructor and Tap hand something to the controller and then call Resolve, which keeps updating
 * until nothing is left to resolve. Meanwhile the controller reports back through the playback
 * methods, which leave their results in closedStages and failure for Resolve and Describe to pick
 * up.
 */
#include "LevelRunner.h"

#include <filesystem>
#include <fstream>

// The controller receives this object while it is being built itself. It is declared as the last
// member, so closedStages and failure already exist by then.
LevelRunner::LevelRunner(std::shared_ptr<const MatchContent> content, LevelSetup setup, bool isResolvedBesideTheGame)
    : controller(std::move(content), std::move(setup), *this, isResolvedBesideTheGame) {
    controller.OnIntroHeraldFinished();
    Resolve();
}

void LevelRunner::Resolve() {
    // A tap that sets nothing off thus reports 0 stages instead of those of the tap before.
    closedStages = 0;
    while (controller.IsResolving()) controller.Update();
    // Emptied while it is thrown, so that the next call does not throw the same failure again.
    if (failure) std::rethrow_exception(std::exchange(failure, nullptr));
}

// A refused tap is described as well, with "accepted" false; after a failure Resolve throws and
// there is no line.
Json LevelRunner::Tap(GridIndex cell) {
    bool isAccepted = controller.OnTapped(cell);
    Resolve();
    return Describe({{"event", "tap"}, {"cell", {cell.x, cell.y}}, {"accepted", isAccepted}});
}

static Json DescribeEntity(const GridEntity& entity, const GridEntityModel& model) {
    Json cells = Json::array(), properties = Json::object();
    for (GridIndex cell : entity.GridIndices) cells.push_back({cell.x, cell.y});
    for (auto& property : model.Properties(entity).All()) properties[property.TypeName()] = property.ValueJson();
    return {{"id", entity.ID.Value},
            {"template", entity.GridEntityTemplateID.ToText()},
            {"cells", cells},
            {"properties", properties}};
}

// Goals that clear everything count downwards, so the difference is taken: 12 items to remove with
// 5 remaining are 7 collected of 12.
static Json DescribeObjective(const GameObjective& objective) {
    bool isRemoveAll = objective.Type == ObjectiveType::RemoveAllEntities;
    return {{"type", fmt::format("{}", objective.Type)},
            {"collected", isRemoveAll ? objective.ItemsToRemove - objective.RemainingItems : objective.Progress},
            {"goal", isRemoveAll ? objective.ItemsToRemove : objective.Quota}};
}

// Adds the state to the members that the caller has put into the line.
Json LevelRunner::Describe(Json line) const {
    const Level& level = controller.level;
    const GridResolutionStage& stage = level.resolver->CurrentResolutionStage();
    Json objectives = Json::array(), entities = Json::array(), moves;
    for (const GameObjective& objective : stage.objectives.Objectives)
        objectives.push_back(DescribeObjective(objective));
    for (const GridEntity& entity : stage.model.Entities()) entities.push_back(DescribeEntity(entity, stage.model));
    // Stays null in the JSON when the loss condition does not count moves.
    if (auto remaining = level.lossCondition.MovesRemaining()) moves = *remaining;
    auto& layout = level.resolver->Layout;
    line["state"] = level.states.CurrentStateID();
    line["moves"] = moves;
    line["score"] = level.scoreController.score.load();
    line["objectives"] = objectives;
    line["stages"] = closedStages;
    line["board"] = {{"width", layout.Width}, {"height", layout.Height}, {"entities", entities}};
    return line;
}

// ---- Files ----

std::optional<std::string> ReadFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    // On Linux a directory can be opened like a file, so it is ruled out by name. An empty file
    // still yields an empty text, unlike a missing one.
    if (!file || std::filesystem::is_directory(path)) return {};
    return std::string(std::istreambuf_iterator<char>(file), {});
}

std::filesystem::path ShippedData() {
    // Found from the program and not from the working directory: for /a/b/c/program this is
    // /a/data.
    return std::filesystem::canonical("/proc/self/exe").parent_path() / "../../data";
}

std::shared_ptr<const MatchContent> ReadMatchContent(const std::string& directory) {
    auto shipped = ShippedData();
    // The function refers to locals of this call, so it is good only while the constructor runs.
    return std::make_shared<MatchContent>([&](const std::string& name) -> std::optional<std::string> {
        if (directory.empty()) return ReadFile(shipped / (name + ".json"));
        auto own = std::filesystem::path(directory);
        // One's own directory is flat: "Settings/MatchGameSettings" is looked for there as
        // MatchGameSettings.json.
        auto fileName = std::filesystem::path(name).filename().string() + ".json";
        if (auto text = ReadFile(own / fileName)) return text;
        // A library of one's own has neither our scores nor what our specials become together.
        bool isTiedToLibrary = name == "SpecialTokenCombinations" || name == "Settings/MatchGameSettings";
        if (isTiedToLibrary && exists(own / "GridEntityLibrary.json")) return {};
        return ReadFile(shipped / (name + ".json"));
    });
}

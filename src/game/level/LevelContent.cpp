#include "LevelContent.h"

LevelContent::LevelContent(const BoardContent::ReadFile& readFile)
    : match(std::make_shared<MatchContent>(readFile)),
      playback(readFile) {
    FromJson(ParseJson(readFile("Settings/ObjectiveViewSettings").value_or("{}")), objectiveViewSettings);
    FromJson(ParseJson(readFile("Settings/ItemPictures").value_or("{}")), itemPictures);
}

std::string LevelContent::PictureOf(const std::string& item) const {
    auto found = itemPictures.find(item);
    return found == itemPictures.end() ? "" : found->second;
}

std::string LevelContent::PictureOf(const GameObjective& objective) const {
    auto name = match->objectiveTypes.GetViewID(objective);
    if (!name) return "";
    auto& pictures = objectiveViewSettings.objectiveViews;
    if (auto found = pictures.find(*name); found != pictures.end()) return found->second;
    auto* look = playback.views->Find(*name);
    return look && !look->pictures.empty() ? look->pictures.front().picture : "";
}

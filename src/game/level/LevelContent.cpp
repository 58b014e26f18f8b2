#include "LevelContent.h"

void NamedTimeAttackObjectiveView::Describe(Fields& fields) {
    fields("name", name).Required();
    fields("animation", animation).Required();
    fields("icon", icon).Required();
    fields("picture", picture).Required();
}

const NamedTimeAttackObjectiveView* ObjectiveViewSettings::FindTimeAttackView(const std::string& name) const {
    auto found = std::ranges::find(timeAttackObjectiveViews, name, &NamedTimeAttackObjectiveView::name);
    return found == timeAttackObjectiveViews.end() ? nullptr : &*found;
}

void ObjectiveViewSettings::Describe(Fields& fields) {
    fields("objectiveViews", objectiveViews);
    fields("timeAttackObjectiveViews", timeAttackObjectiveViews);
}

namespace {
struct ToastSettings {  // a part of MatchGameSettings
    ToastViewFactory::Settings toastViewFactorySettings;
    void Describe(Fields& fields) { fields("toastViewFactorySettings", toastViewFactorySettings); }
};

template<class T> T Read(const BoardContent::ReadFile& readFile, const std::string& name) {
    T settings;
    FromJson(ParseJson(readFile("Settings/" + name).value_or("{}")), settings);
    return settings;
}
}

LevelContent::LevelContent(const BoardContent::ReadFile& readFile)
    : match(std::make_shared<MatchContent>(readFile)),
      playback(readFile),
      objectiveViewSettings(Read<ObjectiveViewSettings>(readFile, "ObjectiveViewSettings")),
      environments(Read<MatchGameEnvironmentProviderSettings>(readFile, "MatchGameEnvironmentProviderSettings")),
      toastViewFactory(Read<ToastSettings>(readFile, "MatchGameSettings").toastViewFactorySettings) {}

std::string LevelContent::PictureOf(const GameObjective& objective) const {
    auto name = match->objectiveTypes.GetViewID(objective);
    if (!name) return "";
    auto& pictures = objectiveViewSettings.objectiveViews;
    if (auto found = pictures.find(*name); found != pictures.end()) return found->second;
    auto* look = playback.views->Find(*name);
    return look && !look->pictures.empty() ? look->pictures.front().picture : "";
}

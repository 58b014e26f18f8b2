/*
 * Loads what levels share from JSON settings and combines the rules with the current remote
 * settings. The constructor reads the looks once and then calls TakeSettings, which may be called
 * again later and replaces `match` only if the boosts or the frustration factor settings differ.
 * Replaced rules are kept in `earlier`, so pointers into them stay valid as long as the
 * LevelContent lives. PictureOf joins both halves: a goal's view name comes from the rules, its
 * picture from the settings or the looks.
 */
#include "LevelContent.h"

#include "FrustrationFactorSettingsModel.h"
#include "base/MadeOfFiles.h"
#include "game/level/boosts/InGameBoostsSettingsModel.h"
#include "game/level/boosts/PreGameBoostsSettingsModel.h"
#include "game/settings/GlobalRemoteSettingsProvider.h"

void NamedTimeAttackObjectiveView::Describe(Fields& fields) {
    fields("name", name).Required();
    fields("animation", animation).Required();
    fields("icon", icon).Required();
    fields("picture", picture).Required();
}

// Returns null for an unknown name and the first match if a name occurs twice. The pointer leads
// into the vector, so it must not outlive these settings.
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

// A missing file is read as "{}", so T keeps its defaults instead of failing.
template<class T> T Read(const BoardContent::ReadFile& readFile, const std::string& name) {
    T settings;
    FromJson(ParseJson(readFile("Settings/" + name).value_or("{}")), settings);
    return settings;
}

// A boost that places what this version doesn't know would break the board.  Without its data its button is locked.
void DropUnknownBoosts(MatchContent& content) {
    // Logs as it tests. any_of stops at the first unknown entity, so a boost is reported once even
    // if several of its entities are missing.
    auto isUnknown = [&](const std::string& boostID, Name entity) {
        if (content.library.TryGet(entity)) return false;
        Log(LogLevel::Error,
            fmt::format("{} is left out: there is no kind of entity \"{}\"", boostID, entity.ToText()));
        return true;
    };
    std::erase_if(content.preGameBoosts.PreGameBoostEntitiesData, [&](const PreGameBoostEntityData& boost) {
        return std::ranges::any_of(boost.entitySpawnIDs, [&](Name id) { return isUnknown(boost.preGameBoostID, id); });
    });
    std::erase_if(content.inGameBoosts.boostData, [&](const InGameBoostEntityData& boost) {
        // The actions are read through their JSON, which gives the templateID without knowing the
        // concrete type of each action.
        return std::ranges::any_of(boost.GridActions, [&](const auto& action) {
            return isUnknown(boost.inGameBoostID, ToJson(*action).value("templateID", ""));
        });
    });
}
}

LevelContent::LevelContent(const BoardContent::ReadFile& readFile, const GlobalRemoteSettingsProvider& settings,
                           std::shared_ptr<const MatchContent> match)
    : match(std::move(match)),
      playback(readFile),
      objectiveViewSettings(Read<ObjectiveViewSettings>(readFile, "ObjectiveViewSettings")),
      environments(Read<MatchGameEnvironmentProviderSettings>(readFile, "MatchGameEnvironmentProviderSettings")),
      toastViewFactory(Read<ToastSettings>(readFile, "MatchGameSettings").toastViewFactorySettings) {
    TakeSettings(readFile, settings);
}

void LevelContent::TakeSettings(const BoardContent::ReadFile& readFile, const GlobalRemoteSettingsProvider& settings) {
    InGameBoostData inGameBoosts = settings.GetDataModelCopy<InGameBoostsSettingsModel>();
    PreGameBoostData preGameBoosts = settings.GetDataModelCopy<PreGameBoostsSettingsModel>();
    FrustrationFactorSettings points = settings.GetDataModelCopy<FrustrationFactorSettingsModel>();
    // Compared as JSON, so unchanged settings keep the same `match`. Without a `match`, as on a
    // first construction, the rules are always made.
    if (match && ToJson(inGameBoosts) == ToJson(match->inGameBoosts)
        && ToJson(preGameBoosts) == ToJson(match->preGameBoosts) && ToJson(points) == ToJson(match->frustrationFactor))
        return;
    // The current settings stand for the shipped ones.
    const std::string current = PrintJson(Json::array({ToJson(inGameBoosts), ToJson(preGameBoosts), ToJson(points)}));
    // Static, so every LevelContent of the process draws on the same rules.
    static MadeOfFiles<MatchContent> shared;
    auto renewed = shared.Get(
        [&](const std::string& name) { return name == MatchContent::settingsFile ? current : readFile(name); },
        [&](const BoardContent::ReadFile& read) {
            (void)read(MatchContent::settingsFile);
            // MatchContent is told that the settings file doesn't exist, as its values are set by
            // hand below. It therefore never asks `read` for that file; the discarded read above
            // does, so that `current` is among the files these rules are made of.
            auto made = std::make_shared<MatchContent>([&](const std::string& name) {
                return name == MatchContent::settingsFile ? std::nullopt : read(name);
            });
            made->inGameBoosts = std::move(inGameBoosts);
            made->preGameBoosts = std::move(preGameBoosts);
            made->frustrationFactor = std::move(points);
            DropUnknownBoosts(*made);
            return made;
        });
    // The old rules are kept, not released. On a first construction this may store a null pointer,
    // which does no harm.
    earlier.push_back(std::exchange(match, std::move(renewed)));
}

std::string LevelContent::PictureOf(const GameObjective& objective) const {
    auto name = match->objectiveTypes.GetViewID(objective);
    if (!name) return "";
    auto& pictures = objectiveViewSettings.objectiveViews;
    // A picture from the settings wins over the look on the board.
    if (auto found = pictures.find(*name); found != pictures.end()) return found->second;
    auto* look = playback.views->Find(*name);
    return look && !look->pictures.empty() ? look->pictures.front().picture : "";
}

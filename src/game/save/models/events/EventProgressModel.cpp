/*
 * Holds progress, overrides, metadata and finished leaderboards of events, and merges two copies
 * of them. Typed getters and setters in the header pass through Read and Set, which keep each
 * value as text. Changes made through the setters stamp lastUpdated, and Merge uses that stamp to
 * choose the copy it starts from before it compares the events one by one.
 */
#include "EventProgressModel.h"

#include "game/framework/time/TimeUtils.h"
#include "game/save/ProgressLossCheck.h"
#include "packages/gamemanager/GameManagerService.h"

void EventProgressModel::MarkUpdated() { lastUpdated = TimeUtils::GetUtcNow(); }

std::optional<float> EventProgressModel::GetProgress(const std::string& eventName) const {
    auto found = Progress.find(eventName);
    return found == Progress.end() ? std::nullopt : std::optional(found->second);
}

void EventProgressModel::SetProgress(const std::string& eventName, float value) {
    Progress[eventName] = value;
    MarkUpdated();
    // The bound keeps the conversion within 64 bits, where an out-of-range float would be
    // undefined behaviour. A NaN fails the comparison and is left out too.
    if (eventName == EndOfContentEventName && std::abs(value) < 1e18f)
        LocalSaveData::ProgressLossCheckCurrentEocTrophies.Set(std::int64_t(value));
}

bool EventProgressModel::Read(const TextsByEvent& texts, const std::string& eventName, const std::string& key,
                              void* value, const FieldType& type) {
    auto event = texts.find(eventName);
    if (event == texts.end() || !event->second.contains(key)) return false;
    // Text that does not read as the wanted type is reported like a missing value, so callers have
    // one case to handle.
    try {
        ReadKey(event->second.at(key), value, type);
        return true;
    } catch (const DataError&) { return false; }
}

void EventProgressModel::Set(TextsByEvent& texts, const std::string& eventName, const std::string& key,
                             std::string text) {
    texts[eventName][key] = std::move(text);
    MarkUpdated();
}

void EventProgressModel::AddLeaderboardResult(EventLeaderboard result) {
    EventLeaderboards.push_back(std::move(result));
    MarkUpdated();
}

void EventProgressModel::PopLeaderboard() {
    // An empty list returns before the stamp, so that a call without effect does not make this
    // copy look newer in a merge.
    if (!HasLeaderboard()) return;
    EventLeaderboards.erase(EventLeaderboards.begin());
    MarkUpdated();
}

void EventProgressModel::Describe(Fields& fields) {
    fields("Overrides", Overrides);
    fields("Progress", Progress);
    fields("EventLeaderboards", EventLeaderboards);
    fields("LastUpdated", lastUpdated);
    fields("MetaData", MetaData);
}

// Older builds stored no ids: a simulated competitor had a profile number, and the player had none.
static std::string GmIdOfOldProfile(const ServerPlayerProfile& profile) {
    if (profile.profileId != 0) return std::to_string(profile.profileId);
    // Without the service the id stays empty, and the next reading tries to fill it again.
    auto gameManager = ServiceManager::Get<GameManagerService>();
    return gameManager ? gameManager->Id() : "";
}

void EventProgressModel::AfterReading() {
    for (EventLeaderboard& leaderboard : EventLeaderboards)
        for (EventPlayer& player : leaderboard.Players)
            if (player.Profile.gmId.empty()) player.Profile.gmId = GmIdOfOldProfile(player.Profile);
}

bool EventProgressModel::IsBehindIn(const std::string& eventName, const EventProgressModel& other) const {
    const auto cycle = GetOverride<std::int64_t>(eventName, CycleStart),
               others = other.GetOverride<std::int64_t>(eventName, CycleStart);
    // Without a cycle start on both sides there is nothing to compare, and the newer copy's state
    // stands.
    if (!cycle || !others) return false;
    // With our cycle starting at 100 and theirs at 200, we are behind only once the clock has
    // reached 200.
    if (cycle != others) return cycle < others && others <= TimeUtils::GetUtcNow();  // one to come has not begun there
    // Pairs compare progress first and the flag second: (2, true) is behind (3, false), and (3,
    // false) is behind (3, true). Missing values count as 0 and false.
    auto standing = [&eventName](const EventProgressModel& copy) {
        return std::pair(copy.GetProgress(eventName).value_or(0),
                         copy.GetOverride<bool>(eventName, TakesPart).value_or(false));
    };
    return standing(*this) < standing(other);
}

MergeResult EventProgressModel::Merge(const EventProgressModel& other) {
    // A copy is needed because the swap writes to both sides. After it, this model is the newer
    // one and "older" the other, whichever device they came from.
    EventProgressModel older = other;
    if (TimeUtils::IsNewer(other.lastUpdated, lastUpdated)) std::swap(*this, older);
    for (const auto& [eventName, value] : older.Progress) {
        if (IsBehindIn(eventName, older)) {
            // The three maps are replaced together, since the overrides hold the cycle start to
            // which the progress belongs.
            Progress[eventName] = value;
            Overrides[eventName] = older.Overrides[eventName];
            MetaData[eventName] = older.MetaData[eventName];
        }
        // Adds progress for an event unknown to the newer copy and leaves an existing value alone.
        Progress.try_emplace(eventName, value);
    }
    return MergeResult::WithMerge();
}

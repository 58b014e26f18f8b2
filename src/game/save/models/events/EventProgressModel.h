#pragma once
#include "EventLeaderboard.h"
#include "game/save/BaseSaveDataModel.h"

// The state of the events that the settings define, by event name.  Every change stamps the model, also one that home
// makes by itself, such as the begin of a cycle.  So a merge takes what the newer copy has, but of each event the later
// cycle that has begun, and of one cycle the copy with more progress, or else the one whose player takes part.
class EventProgressModel : public SaveDataModel<EventProgressModel> {
public:
    static constexpr auto EndOfContentEventName = "EndOfContent";  // its progress is the player's trophies
    static constexpr auto CycleStart = "sta";  // the override that tells one cycle of an event from the next
    static constexpr auto TakesPart = "vis";   // ... and that is true once the player is in

    std::int64_t LastUpdated() const { return lastUpdated; }

    std::optional<float> GetProgress(const std::string& eventName) const;
    void SetProgress(const std::string& eventName, float value);

    // Numbers, flags and texts, all held as text.  Empty: there is none, or it does not read as a T.
    template<class T> std::optional<T> GetOverride(const std::string& eventName, const std::string& name) const {
        return Get<T>(Overrides, eventName, name);
    }
    template<class T> void SetOverride(const std::string& eventName, const std::string& name, const T& value) {
        if constexpr (std::same_as<T, bool>)
            Set(Overrides, eventName, name, TrueOrFalse(value));
        else
            Set(Overrides, eventName, name, fmt::format("{}", value));
    }

    // Values of an ENUM, held by their names.
    template<class Enum>
    std::optional<Enum> TryGetMetadata(const std::string& eventName, const std::string& key) const {
        return Get<Enum>(MetaData, eventName, key);
    }
    template<class Enum> void SetMetadata(const std::string& eventName, const std::string& key, Enum value) {
        Set(MetaData, eventName, key, KeyText(&value, fieldType<Enum>));
    }

    // The results of finished events, which wait to be shown, oldest first.
    bool HasLeaderboard() const { return !EventLeaderboards.empty(); }
    const EventLeaderboard* PeekLeaderboard() const { return HasLeaderboard() ? &EventLeaderboards.front() : nullptr; }
    void AddLeaderboardResult(EventLeaderboard result);
    void PopLeaderboard();

    void Describe(Fields& fields) override;
    void AfterReading() override;
    bool MergeDropsOneCopy() const override { return true; }
    MergeResult Merge(const EventProgressModel& other);
    void Reset() override { *this = {}; }

private:
    using TextsByEvent = std::map<std::string, std::map<std::string, std::string>>;

    template<class T>
    static std::optional<T> Get(const TextsByEvent& texts, const std::string& eventName, const std::string& key) {
        T value{};
        return Read(texts, eventName, key, &value, fieldType<T>) ? std::optional(value) : std::nullopt;
    }
    static bool Read(const TextsByEvent& texts, const std::string& eventName, const std::string& key, void* value,
                     const FieldType& type);
    void Set(TextsByEvent& texts, const std::string& eventName, const std::string& key, std::string text);
    void MarkUpdated();
    bool IsBehindIn(const std::string& eventName, const EventProgressModel& other) const;

    std::map<std::string, float> Progress;
    TextsByEvent Overrides, MetaData;
    std::vector<EventLeaderboard> EventLeaderboards;
    std::int64_t lastUpdated = 0;
};

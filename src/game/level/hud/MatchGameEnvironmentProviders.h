#pragma once
// Where the background of a level comes from.

class ISideMapEvent;

ENUM(MatchGameEnvironmentType, Default, EndOfContent, TimeAttack);

// Those that ship with the game.
struct MatchGameEnvironmentProviderSettings {
    struct Entry {
        MatchGameEnvironmentType Type{};
        std::string AssetPath;
        void Describe(Fields& fields);
    };
    std::vector<Entry> Entries;
    int LevelsPerEntry = 0;  // entries of one type take turns, each for so many levels; 0: only the first is used

    // A blank path is none.  Levels count from 1.
    std::optional<std::string> TryGet(MatchGameEnvironmentType type, int level = 1) const;
    void Describe(Fields& fields);
};

// It lets go of what it has loaded when it ends.
class IMatchGameEnvironmentProvider {
public:
    virtual ~IMatchGameEnvironmentProvider() = default;
    virtual std::optional<std::string> LoadEnvironment() = 0;  // the path of a screen that can be read
    virtual void ReleaseEnvironment() {}
};

class BuiltinEnvironmentProvider : public IMatchGameEnvironmentProvider {
public:
    BuiltinEnvironmentProvider(const MatchGameEnvironmentProviderSettings& settings, MatchGameEnvironmentType type,
                               int level = 1)
        : environmentPath(settings.TryGet(type, level)) {}
    std::optional<std::string> LoadEnvironment() override;

private:
    const std::optional<std::string> environmentPath;
};

// From what was downloaded for the event, by the name that it gives for its level.
class SideMapEnvironmentProvider final : public IMatchGameEnvironmentProvider {
public:
    explicit SideMapEnvironmentProvider(const ISideMapEvent* sideMap);
    ~SideMapEnvironmentProvider() override { ReleaseEnvironment(); }
    std::optional<std::string> LoadEnvironment() override;
    void ReleaseEnvironment() override;

private:
    std::string Path() const { return "Events/SideMap/" + environmentName + "/SideMapMatchGameEnvironment"; }
    std::string environmentName;
};

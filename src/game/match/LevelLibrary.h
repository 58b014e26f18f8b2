#pragma once
// The levels of the main progression, in order.  The number of a level is its place, from 1.
struct LevelDescription {
    std::string id, filename;
    void Describe(Fields& fields) {
        fields("id", id);
        fields("filename", filename);
    }
};

class LevelLibrary {
public:
    static constexpr auto file = "Match/Data/LevelLibrary.json";

    void Load(const std::string& text);  // throws DataError, and keeps what it has

    const std::vector<LevelDescription>& GetLevelDescriptions() const { return levels; }
    const LevelDescription* GetLevelDescription(int levelNumber) const;             // null: there is no such level
    const LevelDescription* GetLevelDescription(const std::string& levelID) const;  // the first one
    int GetLevelCount() const { return (int)levels.size(); }

private:
    std::vector<LevelDescription> levels;
};

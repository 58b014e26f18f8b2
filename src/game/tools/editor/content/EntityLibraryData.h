#pragma once
#include "game/board/model/GridEntity.h"

// The palette: a tree of folders with the pieces that a designer can paint.
class EntityLibraryData {
public:
    static constexpr auto file = "LevelEditorEntityLibrary";

    struct Entity {
        Name id;
        std::string name;
        Json properties = Json::object();  // {"Health": "2"}; Width and Height give its shape

        GridEntityData ToEntityData() const;  // without cells; throws DataError
        void Describe(Fields& fields);
    };
    struct Folder {
        std::string name;
        std::vector<Folder> children;
        std::vector<Entity> entries;
        void Describe(Fields& fields);
    };

    explicit EntityLibraryData(const Json& json);  // throws DataError

    std::vector<const Entity*> AllEntries() const;
    const Entity* Find(const GridEntityData& entity) const;  // the entry of its kind that is most like it, if any
    std::string NameOf(const GridEntityData& entity) const;

    Folder EntityData;
};

#pragma once
// What every entity looks like and how it moves: "GridEntityViews.json", and "BlockerViews.json" for what is in the
// way. An entity's view is found by a name that follows from its template and properties: the red token is "TokenRed".
//     {"name": "TokenRed", "like": "Movable", "picture": "token-red", "color": "#E0335B",
//      "TokenAnimFallingInfo": {"landingAnimation": ["Land"]}}
// "Token*" is six views, one of each of the `colors`; "token-*" in it is the picture of that colour.
// `like` takes over what another view has and this one does not name, also within records; null drops it.  Keys in
// capitals are records for view actions; one that is missing switches off what would need it.
#include "ViewClip.h"
#include "engine/Painter.h"
#include "game/board/model/GridEntityModel.h"

// Base of the records.  A new one is a struct with Describe in ViewRecords.h and its line in ViewRecords.cpp.
struct BaseTokenPlaybackInformation : Described {
    // A record that needs something of its own on each view adds it there.
    virtual void Attach(class GridEntityView&, const GridEntity&, const GridEntityModel&) const {}
};

struct ViewPart {
    std::string name, picture;
    std::string text;               // a number instead of a picture
    float x = 0, y = 0, width = 0;  // pixels of the art, 112 a cell, from the middle of the entity; width 0: its own
    float rotation = 0;
    Vec2 pivot;          // around which clips turn and scale it: from its middle, in parts of its size
    bool fills = false;  // stretched over all cells of the entity
    Color color;
    bool isVisible = true;
    float alpha = 1;  // while no clip says otherwise
    void Describe(Fields& fields);
};

ENUM(ViewLayer, Hidden, Ground, Token, Cover, Air);  // what lies on a cell, from below; what flies above all cells

struct EntityViewTemplate {
    std::string name;
    ViewLayer layer = ViewLayer::Token;
    std::vector<ViewPart> pictures;
    bool turns = false;  // with the entity's direction: drawn for down
    float size = 0;      // cells for which they are drawn: larger and smaller entities are scaled
    Color color;         // of what flies off it
    std::string sound;   // the event that is heard where a clip says so
    std::map<std::string, std::string> sounds;  // in its place, at certain moments
    std::vector<std::pair<const std::type_info*, std::shared_ptr<const BaseTokenPlaybackInformation>>> records;

    template<class T> const T* Get() const {
        for (auto& [type, record] : records)
            if (*type == typeid(T)) return static_cast<const T*>(record.get());
        return nullptr;
    }
    const ViewPart* FindPart(const std::string& name) const;
};

// A part of an effect: bits that fly, lights that grow and go, a wave through the cubes.
struct ParticleEffect {
    std::string picture;
    std::string pictureOf;  // instead: the one that its view has for that part
    float ringWidth = 0;    // instead: a ring, in cells.  However large, only its band is drawn
    int count = 1;
    float speed = 0, angle = 0, spread = 360;  // cells a second, at most; degrees to the right of its view's "up"
    float gravity = 0, drag = 0, spin = 0;
    bool isAligned = false;  // its right side points where it flies
    float delay = 0, duration = 0.4f;
    float fading = 0.5f;                          // the last part of that time
    float size = 0.3f, endSize = 0, variety = 0;  // in cells; some are smaller by up to that part
    TweenType growth = TweenType::Linear;
    Vec2 offset;                 // where they begin, from the middle of the view,
    float radius = 0;            // and up to so far from there
    bool follows = false;        // the view from which they come
    std::optional<Color> color;  // else that of the view
    Blend blend = Blend::Normal;

    float ripple = 0;         // how far it pushes the cubes away, in cells, while it grows to `endSize`
    std::string shakeScreen;  // a shake of the match settings

    bool IsSeen() const { return !picture.empty() || !pictureOf.empty() || ringWidth > 0; }
    void Describe(Fields& fields);
};

// How records name effects of the table, and views that stand before their own.
struct EffectRef {
    std::string name;

    const std::string& ToText() const { return name; }
    static EffectRef FromText(const std::string& text);
};
struct ViewRef {
    const EntityViewTemplate* look = nullptr;

    explicit operator bool() const { return look; }
    const EntityViewTemplate& operator*() const { return *look; }
    std::string ToText() const { return look ? look->name : ""; }
    static ViewRef FromText(const std::string& text);
};

class EntityViewTable {
public:
    EntityViewTable() = default;
    explicit EntityViewTable(const Json& json);  // throws DataError with every complaint

    const EntityViewTemplate* Find(const GridEntity& entity, const GridEntityModel& model) const;
    const EntityViewTemplate* Find(const std::string& name) const;
    std::span<const ParticleEffect> FindEffect(const std::string& name) const;
    const ViewClip* FindClip(const std::string& name) const;
    const std::map<std::string, EntityViewTemplate>& Views() const { return views; }

    static std::optional<PropertyKey<Name>> NamedBy(Name templateID);  // whose value ends the name
    static std::string NameOf(const GridEntity& entity, const GridEntityModel& model);

private:
    std::map<std::string, ViewClip> clips;
    std::map<std::string, std::vector<ParticleEffect>> effects;
    std::map<std::string, EntityViewTemplate> views;
};

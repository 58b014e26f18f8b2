#pragma once
// The tree of scene objects.  Each has a rectangle and components, which hold the game's code.
#include "Geometry.h"

class Engine;
class Painter;
class SceneObject;
struct Touch;

// What hangs on a scene object.  What one of its callbacks throws is logged and costs that component its turn, nobody
// else.
class Component : public Described, public Tracked {
public:
    SceneObject& Object() const { return *object; }
    bool IsActive() const { return isActive; }  // its own switch, and its object's and all above it
    void SetEnabled(bool enabled);              // its own switch

    virtual void Created() {}             // once, all fields are set; objects that begin inactive: when first activated
    virtual void Enabled() {}             // each time it becomes active
    virtual void Started() {}             // once, before its first update
    virtual void Update(float seconds);   // each frame while active, in order of creation
    virtual void Animate(float seconds);  // after all updates, tasks and routines
    virtual void LateUpdate(float seconds);  // after that, before the layout
    virtual void Disabled() {}               // each time it stops being active; its routines have ended
    virtual void Destroyed() {}              // once; the memory goes at the end of the frame

    // The size that its content asks for, at most `width` wide where that is not 0.  Nothing: it has no opinion.
    virtual std::optional<Vec2> PreferredSize(float width);
    virtual void Arrange() {}  // places the children

    virtual void Draw(Painter& painter, const Rect& rect);     // below the children
    virtual void EndDraw(Painter& painter, const Rect& rect);  // above them
    virtual bool Covers(Vec2 point) const;                     // whether a touch there ends here; in its object's space

    // The routine ends, at the latest, when this component is destroyed or stops being active.
    const Routine& StartRoutine(Routine routine);
    void StopAllRoutines();

    bool Hold() override;
    void Release() override;

private:
    friend SceneObject;
    friend Engine;
    void Refresh();
    SceneObject* object = nullptr;
    std::vector<Routine> routines;
    std::uint64_t serial = 0;
    bool isEnabled = true, isActive = false, isCreated = false, isStarted = false, isListed = false;
    unsigned char steps =
        1 | 2 | 4;  // Update, Animate, LateUpdate: less those that turned out to be the empty ones above
};

// A part of a rectangle, in fractions: "TopLeft" to "BottomRight", "Fill", "FillTop" (as wide as the parent) and the
// like, or four numbers "0 0 1 1".
struct Anchor {
    Vec2 min = {0.5f, 0.5f}, max = {0.5f, 0.5f};

    bool operator==(const Anchor&) const = default;
    std::string ToText() const;
    static Anchor FromText(const std::string& text);
};

ENUM(Fit, None, Width, Height, Both);

class SceneObject final : public Described, public Tracked {
public:
    // Without a parent it stands directly below the engine's root.
    static SceneObject& Create(std::string name, SceneObject* parent = nullptr, bool active = true);
    void Destroy();  // Refs to it, its components and its children read as empty at once

    Component& Add(std::unique_ptr<Component> component);
    template<class T> T& Add() { return static_cast<T&>(Add(std::make_unique<T>())); }
    template<class T> Ref<T> Get() const;                                    // the first of that type here
    template<class T> Ref<T> GetInParents() const;                           // here or above
    template<class T> Ref<T> GetInChildren(bool inactiveToo = false) const;  // here or below, depth first
    template<class T> std::vector<Ref<T>> GetAll(bool inactiveToo = false) const;
    Ref<SceneObject> Find(const std::string& name);  // itself or somewhere below, depth first
    const std::vector<std::unique_ptr<Component>>& Components() const { return components; }

    std::string name;

    void SetActive(bool active);
    bool IsActiveSelf() const { return active; }
    bool IsActive() const { return isShown; }  // and all above it

    SceneObject* Parent() const { return parent; }
    const std::vector<SceneObject*>& Children() const { return children; }  // later ones are drawn above earlier ones
    void SetParent(SceneObject& parent,
                   bool keepsPlace = false);  // keepsPlace: on the screen, not relative to the parent
    int SiblingIndex() const;
    void SetSiblingIndex(int index);

    // The rectangle: `anchor` is a part of the parent's; the size is added to that part's, the position leads from that
    // part's pivot to this one's.
    Anchor anchor;
    Vec2 pivot = {0.5f, 0.5f};
    float x = 0, y = 0, width = 0, height = 0;
    float scale = 1, scaleX = 1, scaleY = 1, rotation = 0;  // degrees, to the left
    float alpha = 1;
    bool fadesAsOne = false;   // by its alpha as one picture, not each part by itself
    bool clips = false;        // hides what lies outside of it
    std::optional<int> order;  // drawn by this number among all that have one, the rest being 0, not after its siblings
    float grow = 0;            // its share of the room left in a row or column
    Fit fit = Fit::None;       // the size follows what the components ask for
    bool isLaidOut = true;     // rows, columns and grids leave out what is not

    // Both hold for everything below, too.  Alpha has no say: what is faded out is touched like anything else.
    bool takesTouches = true;    // false: touches pass through to what lies behind
    bool isInteractable = true;  // false: touches still end here, but buttons and other controls ignore them
    bool TakesTouches() const { return takesTouches && (!parent || parent->TakesTouches()); }
    bool IsInteractable() const { return isInteractable && (!parent || parent->IsInteractable()); }

    Vec2 Size() const;
    Rect LocalRect() const;      // around its pivot
    Transform ToParent() const;  // from its own space to its parent's
    Transform ToScreen() const;  // to pixels of the canvas
    Vec2 Position() const { return ToScreen() * Vec2(); }
    Rect Bounds() const { return ToScreen().Bounds(LocalRect()); }  // on the canvas
    void SetPosition(Vec2 onCanvas);
    void Resize(Vec2 size);
    void LayOut();  // now, and all below

    void Describe(Fields& fields) override;
    bool Hold() override { return ++holds > 0; }
    void Release() override;

private:
    friend Engine;
    friend Component;
    ~SceneObject() override = default;
    void FollowContent();
    void Refresh();  // brings `isShown` and the components in line with the switches
    SceneObject* parent = nullptr;
    std::vector<SceneObject*> children;
    std::vector<std::unique_ptr<Component>> components;
    bool active = true, isShown = false, isDestroyed = false;
    int holds = 1;
};

template<class T> Ref<T> SceneObject::Get() const {
    for (auto& component : components)
        if (auto* fitting = dynamic_cast<T*>(component.get())) return fitting;
    return nullptr;
}

template<class T> Ref<T> SceneObject::GetInParents() const {
    for (auto* object = this; object; object = object->parent)
        if (auto found = object->Get<T>()) return found;
    return nullptr;
}

template<class T> Ref<T> SceneObject::GetInChildren(bool inactiveToo) const {
    if (auto found = Get<T>()) return found;
    for (auto* child : children)
        if (inactiveToo || child->active)
            if (auto found = child->GetInChildren<T>(inactiveToo)) return found;
    return nullptr;
}

template<class T> std::vector<Ref<T>> SceneObject::GetAll(bool inactiveToo) const {
    std::vector<Ref<T>> found;
    for (auto& component : components)
        if (auto* fitting = dynamic_cast<T*>(component.get())) found.push_back(fitting);
    for (auto* child : children)
        if (inactiveToo || child->active)
            for (auto& each : child->GetAll<T>(inactiveToo)) found.push_back(each);
    return found;
}

/*
 * Keeps the tree of scene objects, runs the life cycle of their components, and computes
 * rectangles and layout. SetActive, SetEnabled, SetParent and Destroy lead to a Refresh, which
 * compares the wanted state with the stored one and runs callbacks only where they differ. Changes
 * go from an object to its components and then to its children, since a child is shown only below
 * a shown parent. Sizes and places are computed from the parent on each request, while LayOut
 * works from the children up.
 */
#include "Scene.h"

#include "Engine.h"

// ---- Components ----

bool Component::Hold() { return object->Hold(); }
// Holds are counted on the object, so one on a component keeps that object and all its components
// in memory.
void Component::Release() { object->Release(); }

// An override must not call these: its own turns would end with that.
void Component::Update(float) { steps &= ~1; }
// Each default clears its own bit, so one call tells that the class has no override. With all
// cleared, 7 & ~1 & ~2 & ~4 = 0, Refresh no longer hands a started component to the engine.
void Component::Animate(float) { steps &= ~2; }
void Component::LateUpdate(float) { steps &= ~4; }
std::optional<Vec2> Component::PreferredSize(float) { return std::nullopt; }
void Component::Draw(Painter&, const Rect&) {}
void Component::EndDraw(Painter&, const Rect&) {}
bool Component::Covers(Vec2) const { return false; }

const Routine& Component::StartRoutine(Routine routine) {
    // Ended routines are dropped here, so they do not pile up. The returned reference points into
    // this list and holds only until the next StartRoutine or StopAllRoutines.
    std::erase_if(routines, [](const Routine& each) { return each.IsEnded(); });
    if (!isActive) routine.Stop();
    routine.state->owned = true;
    if (routine.IsEnded()) routine.state->ReportIfLost();
    return routines.emplace_back(std::move(routine));
}

void Component::StopAllRoutines() {
    // The list is emptied first, so a routine started during a Stop cannot disturb the loop.
    for (const Routine& routine : std::exchange(routines, {})) routine.Stop();
}

void Component::SetEnabled(bool enabled) {
    isEnabled = enabled;
    Refresh();
}

void Component::Refresh() {
    bool shouldBeActive = isEnabled && object->isShown;
    if (object->isShown && !isCreated) {
        // Set before the callback, so a Refresh from within Created cannot run it again.
        isCreated = true;
        Guard("Created", [this] { Created(); });
        // Created may have switched the component or its object off.
        shouldBeActive = isEnabled && object->isShown;
    }
    if (shouldBeActive == isActive) return;
    isActive = shouldBeActive;
    if (isActive) {
        Guard("Enabled", [this] { Enabled(); });
        if (!isListed && (!isStarted || steps)) Engine::Current().Start(*this);
    } else {
        StopAllRoutines();
        Guard("Disabled", [this] { Disabled(); });
    }
}

// ---- Objects ----

SceneObject& SceneObject::Create(std::string name, SceneObject* parent, bool active) {
    auto* object = new SceneObject;
    object->name = std::move(name);
    object->active = active;
    object->parent = parent ? parent : Engine::Current().root;
    if (object->parent) object->parent->children.push_back(object);
    // There are no components yet, so this only sets `isShown`; Add brings up each component as it
    // comes.
    object->Refresh();
    return *object;
}

// Code called from the loops below may add, stop and destroy what they go through: hence copies and indexes.
void SceneObject::Destroy() {
    if (std::exchange(isDestroyed, true)) return;
    // With `isDestroyed` set this hides the object, so Disabled runs throughout the subtree while
    // parents, children and components are still in place.
    Refresh();
    // Repeated, as a callback may add children while these are being destroyed.
    while (!children.empty())
        for (auto* child : std::exchange(children, {})) child->Destroy();
    for (std::size_t i = 0; i < components.size(); ++i) {
        if (components[i]->isCreated) Guard("Destroyed", [&] { components[i]->Destroyed(); });
        components[i]->EndLife();
    }
    EndLife();
    if (parent) std::erase(parent->children, this);
    parent = nullptr;
    Engine::Current().destroyed.push_back(this);  // the caller may be one of its methods
}

void SceneObject::Release() {
    if (--holds == 0) delete this;
}

Component& SceneObject::Add(std::unique_ptr<Component> component) {
    component->object = this;
    component->serial = ++Engine::Current().created;
    Component& added = *components.emplace_back(std::move(component));
    // In a shown object Created and Enabled run before Add returns, so fields set afterwards come
    // too late for them.
    if (isShown) added.Refresh();
    return added;
}

void SceneObject::Refresh() {
    bool shouldBeShown = active && !isDestroyed && (!parent || parent->isShown);
    if (shouldBeShown == isShown) return;
    isShown = shouldBeShown;
    // If a callback flips the state, the nested Refresh has already passed on the newer one, and
    // both loops stop instead of spreading the outdated one.
    for (std::size_t i = 0; i < components.size() && isShown == shouldBeShown; ++i) components[i]->Refresh();
    for (Ref<SceneObject> child : std::vector<Ref<SceneObject>>(children.begin(), children.end()))
        if (child && isShown == shouldBeShown) child->Refresh();
}

void SceneObject::SetActive(bool active) {
    this->active = active;
    Refresh();
}

Ref<SceneObject> SceneObject::Find(const std::string& name) {
    if (this->name == name) return this;
    for (auto* child : children)
        if (auto found = child->Find(name)) return found;
    return nullptr;
}

void SceneObject::SetParent(SceneObject& newParent, bool keepsPlace) {
    for (auto* above = &newParent; above; above = above->parent)
        if (above == this) throw std::logic_error("an object cannot be its own parent");
    Vec2 place = keepsPlace ? Position() : Vec2();
    float size = keepsPlace ? ToScreen().Scale() : 1;
    std::erase(parent->children, this);
    parent = &newParent;
    parent->children.push_back(this);
    if (keepsPlace) {
        SetPosition(place);
        // The position is that of the pivot, so scaling no longer moves it. A scale of 2 on the
        // screen that became 4 below the new parent is halved; 0 cannot be made up for.
        if (float now = ToScreen().Scale(); now > 0) scale *= size / now;
    }
    Refresh();
}

int SceneObject::SiblingIndex() const {
    return int(std::ranges::find(parent->children, this) - parent->children.begin());
}

void SceneObject::SetSiblingIndex(int index) {
    auto& siblings = parent->children;
    // Taken out first, so the index counts among the other siblings: with three of them, 99
    // becomes 3, the end, and -1 becomes 0.
    std::erase(siblings, this);
    siblings.insert(siblings.begin() + std::clamp<long>(index, 0, long(siblings.size())), this);
}

// ---- Rectangles ----

static const std::pair<const char*, Anchor> anchorNames[] = {{"BottomLeft", {{0, 0}, {0, 0}}},
                                                             {"Bottom", {{0.5f, 0}, {0.5f, 0}}},
                                                             {"BottomRight", {{1, 0}, {1, 0}}},
                                                             {"Left", {{0, 0.5f}, {0, 0.5f}}},
                                                             {"Center", {}},
                                                             {"Right", {{1, 0.5f}, {1, 0.5f}}},
                                                             {"TopLeft", {{0, 1}, {0, 1}}},
                                                             {"Top", {{0.5f, 1}, {0.5f, 1}}},
                                                             {"TopRight", {{1, 1}, {1, 1}}},
                                                             {"Fill", {{0, 0}, {1, 1}}},
                                                             {"FillTop", {{0, 1}, {1, 1}}},
                                                             {"FillBottom", {{0, 0}, {1, 0}}},
                                                             {"FillMiddle", {{0, 0.5f}, {1, 0.5f}}},
                                                             {"FillLeft", {{0, 0}, {0, 1}}},
                                                             {"FillCenter", {{0.5f, 0}, {0.5f, 1}}},
                                                             {"FillRight", {{1, 0}, {1, 1}}}};

std::string Anchor::ToText() const {
    for (auto& [name, anchor] : anchorNames)
        if (*this == anchor) return name;
    return min.ToText() + " " + max.ToText();
}

Anchor Anchor::FromText(const std::string& text) {
    std::string known;
    for (auto& [name, anchor] : anchorNames) {
        if (text == name) return anchor;
        known += std::string(" ") + name;
    }
    Anchor anchor;
    char end;
    // The %c catches whatever follows the fourth number: "0 0 1 1" gives 4, "0 0 1 1x" gives 5, "0
    // 0 1" gives 3.
    if (std::sscanf(text.c_str(), "%f %f %f %f%c", &anchor.min.x, &anchor.min.y, &anchor.max.x, &anchor.max.y, &end)
        != 4)
        throw DataError("expected four numbers like \"0 0 1 1\", or one of" + known);
    return anchor;
}

Vec2 SceneObject::Size() const {
    Vec2 size = {width, height};
    // Where the anchor spans a part of the parent, the size is added to that part: in a parent 400
    // wide, "Fill" with a width of -20 gives 380.
    if (parent && anchor.min != anchor.max) size += (anchor.max - anchor.min) * parent->Size();
    return size;
}

Rect SceneObject::LocalRect() const {
    Vec2 size = Size();
    return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

Transform SceneObject::ToParent() const {
    Vec2 place = {x, y};
    if (parent) {
        Rect around = parent->LocalRect();
        // In a parent 400 wide with a centred pivot, x runs from -200 to 200; "TopRight" with an x
        // of -10 lands at -200 + 400 - 10 = 190.
        place += around.Min() + (anchor.min + (anchor.max - anchor.min) * pivot) * around.Size();
    }
    return Transform::Of(place, rotation, {scale * scaleX, scale * scaleY});
}

Transform SceneObject::ToScreen() const { return parent ? parent->ToScreen() * ToParent() : ToParent(); }

void SceneObject::SetPosition(Vec2 onCanvas) {
    if (!parent) return;
    // Both points go to the parent's space, where x and y count. Only their difference is added,
    // so the anchor's share stays out of it.
    Vec2 before = parent->ToScreen().Inverse() * Position(), after = parent->ToScreen().Inverse() * onCanvas;
    x += after.x - before.x;
    y += after.y - before.y;
}

// Contents first, since what holds them may follow their size.
void SceneObject::LayOut() {
    for (auto* child : children)
        if (child->active) child->LayOut();
    if (fit != Fit::None) FollowContent();
    for (auto& component : components) Guard("Arrange", [&] { component->Arrange(); });
}

void SceneObject::FollowContent() {
    bool fitsWidth = fit != Fit::Height, fitsHeight = fit != Fit::Width;
    Vec2 size = Size();
    for (auto& component : components) {
        std::optional<Vec2> preferred;
        // A width that follows the content is asked for without a limit, a fixed one is passed on:
        // at 200x50 with Fit::Height, an answer of 180x90 gives 200x90. The first component with
        // an opinion decides.
        Guard("PreferredSize", [&] { preferred = component->PreferredSize(fitsWidth ? 0 : size.x); });
        if (!preferred) continue;
        Resize({fitsWidth ? preferred->x : size.x, fitsHeight ? preferred->y : size.y});
        break;
    }
}

void SceneObject::Resize(Vec2 size) {
    Vec2 change = size - Size();
    // Tiny differences leave the layout valid, so repeated passes can come to rest.
    if (std::abs(change.x) + std::abs(change.y) < 0.01f) return;
    width += change.x;
    height += change.y;
    Engine::Current().isLaidOut = false;
}

void SceneObject::Describe(Fields& fields) {
    fields("anchor", anchor);
    fields("pivot", pivot);
    fields("x", x);
    fields("y", y);
    fields("width", width);
    fields("height", height);
    fields("scale", scale);
    fields("scaleX", scaleX);
    fields("scaleY", scaleY);
    fields("rotation", rotation);
    fields("alpha", alpha);
    fields("fadesAsOne", fadesAsOne);
    fields("clips", clips);
    fields("order", order);
    fields("grow", grow);
    fields("fit", fit);
    fields("isLaidOut", isLaidOut);
    fields("takesTouches", takesTouches);
    fields("isInteractable", isInteractable);
    // Writing this field runs no Refresh; `isShown` follows with the next one from above, as when
    // LoadScreen activates the root.
    fields("active", active);
}

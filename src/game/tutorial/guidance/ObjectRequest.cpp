#include "ObjectRequest.h"

#include "engine/Engine.h"
#include "game/framework/widgets/ObjectIdentifier.h"
#include "game/level/LevelServices.h"
#include "game/level/MatchGameSceneController.h"
#include "game/match/LevelData.h"
#include "game/playback/grid/GridView.h"

static constexpr double secondsBetweenSearches = 0.1;

static Vec2 ReadAnchor(const std::string& text) {
    if (text.contains(',')) return Vec2::FromText(Replaced(text, ",", " "));
    AnchorPoint point{};
    ReadKey(text, &point, fieldType<AnchorPoint>);
    return {float(int(point) % 3) / 2, 1 - float(int(point) / 3) / 2};
}

ObjectRequest ObjectRequest::FromText(const std::string& query) {
    ObjectRequest request;
    request.query = query;
    std::vector<std::string> parts = Split(query, "?");
    request.key = parts[0];
    request.isInScene = request.key.starts_with('@');
    if (request.isInScene) request.key.erase(0, 1);
    for (const std::string& parameter : parts.size() < 2 ? std::vector<std::string>() : Split(parts[1], "&")) {
        std::vector<std::string> sides = Split(parameter, "=");
        const std::string& name = sides[0];
        if (sides.size() != 2 || sides[1].empty()) throw DataError("malformed query part " + parameter);
        if (name == "Anchor")
            request.anchor = ReadAnchor(sides[1]);
        else if (name == "ChildPolicy")
            ReadKey(sides[1], &request.childPolicy, fieldType<ChildInclusionPolicy>);
        else if (name == "Indices")
            request.cells = CellList::FromText(sides[1]).cells;
        else if (name == "Type")
            request.types = Split(sides[1], ":");
        else
            throw DataError("a query has no parameter " + name);
    }
    return request;
}

// ---- The objects ----

static void AddNamed(SceneObject& object, const std::string& name, std::vector<Ref<SceneObject>>& found) {
    if (object.name == name) found.push_back(&object);
    for (SceneObject* child : object.Children())
        if (child->IsActive()) AddNamed(*child, name, found);
}

std::vector<Ref<SceneObject>> ObjectRequest::Search() const {
    SceneObject& root = Engine::Current().Root();
    std::vector<Ref<SceneObject>> result;
    if (isInScene) return AddNamed(root, key, result), result;
    const std::size_t wildcard = key.find('#');
    for (auto& identifier : root.GetAll<ObjectIdentifier>())
        if (wildcard == std::string::npos ? identifier->Key == key : identifier->Key.contains(key.substr(0, wildcard)))
            result.push_back(&identifier->Object());
    return result;
}

std::vector<Ref<SceneObject>> ObjectRequest::Objects() {
    auto isGone = [](Ref<SceneObject>& object) { return !object || !object->IsActive(); };
    const double now = MainLoop::Current().realTime;
    const bool isSearchDue = searched < 0 || now - searched >= secondsBetweenSearches;
    const bool mayBecomeMore = key.contains('#');
    if (isSearchDue && (found.empty() || mayBecomeMore || std::ranges::any_of(found, isGone)))
        found = Search(), searched = now;
    std::erase_if(found, isGone);
    return found;
}

Ref<SceneObject> ObjectRequest::Object() {
    auto objects = Objects();
    return objects.empty() ? nullptr : objects[0];
}

// ---- Their places ----

bool ObjectRequest::FindCells() {
    if (!cells.empty()) return true;
    auto scene = LevelServices::Current().matchGame.MatchGameSceneController;
    if (!scene || !scene->IsReadyForGameplay()) return false;  // until then the board is another thread's
    for (const GridEntity& entity : scene->Controller().level.resolver->CurrentResolutionStage().model.Entities())
        if (Contains(types, entity.GridEntityTemplateID.ToText()))
            cells.insert(cells.end(), entity.GridIndices.begin(), entity.GridIndices.end());
    return !cells.empty();
}

static void AddBounds(const SceneObject& object, bool isWithChildren, std::vector<Rect>& rects) {
    rects.push_back(object.Bounds());
    if (!isWithChildren) return;
    for (const SceneObject* child : object.Children())
        if (child->IsActive()) AddBounds(*child, true, rects);
}

static Rect UnionOf(const std::vector<Rect>& rects) {
    Rect all = rects[0];
    for (const Rect& rect : rects) all = all.Union(rect);
    return all;
}

static bool IsFadedOut(const SceneObject& object) {
    return object.alpha <= 0 || (object.Parent() && IsFadedOut(*object.Parent()));
}

std::vector<Rect> ObjectRequest::Rects() {
    std::vector<Rect> rects;
    for (auto& object : Objects()) {
        if (IsFadedOut(*object)) continue;
        if (!IsOfBoard()) {
            std::vector<Rect> own;
            AddBounds(*object, childPolicy != ChildInclusionPolicy::None, own);
            if (childPolicy == ChildInclusionPolicy::Encapsulate) own = {UnionOf(own)};
            rects.insert(rects.end(), own.begin(), own.end());
        } else if (auto board = object->GetInChildren<GridView>(); board && board->HasLayout() && FindCells())
            for (GridIndex cell : cells) rects.push_back(board->RectOfCell(cell));
    }
    return rects;
}

std::optional<Vec2> ObjectRequest::Position() {
    std::vector<Rect> rects = Rects();
    if (rects.empty()) return std::nullopt;
    const Rect all = UnionOf(rects);
    const Vec2 point = all.Min() + all.Size() * anchor;
    if (!IsOfBoard()) return point;
    return std::ranges::min(rects, {}, [&](const Rect& rect) { return (rect.Center() - point).Length(); }).Center();
}

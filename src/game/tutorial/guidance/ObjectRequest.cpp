/*
 * Turns the text of a query into objects of the scene and into places on the screen. FromText
 * splits the query into a key and parameters, Objects finds what the key names, and Rects and
 * Position build on that. For a query of the board, the object found leads to the grid, and the
 * cells give the rectangles. A request remembers its objects, the time of its search and its
 * cells, so asking it changes it.
 */
#include "ObjectRequest.h"

#include "engine/Engine.h"
#include "game/framework/widgets/ObjectIdentifier.h"
#include "game/level/LevelServices.h"
#include "game/match/LevelData.h"
#include "game/match/MatchGameController.h"
#include "game/playback/grid/GridView.h"

// In seconds, measured in real time by Objects().
static constexpr double secondsBetweenSearches = 0.1;

// Queries also come with downloaded lessons, which go on without what this game can't read in them.
static Vec2 ReadAnchor(const std::string& text) {
    try {
        if (text.contains(',')) return Vec2::FromText(Replaced(text, ",", " "));
        AnchorPoint point{};
        ReadKey(text, &point, fieldType<AnchorPoint>);
        if (int(point) < 0 || point > AnchorPoint::BottomRight) return {};
        // The points are numbered in rows of three from the top left, and y grows upwards. Point 5
        // gives x = 2 / 2 = 1 and y = 1 - 1 / 2 = 0.5, the middle of the right edge; point 8 gives
        // (1, 0).
        return {float(int(point) % 3) / 2, 1 - float(int(point) / 3) / 2};
    } catch (const DataError&) {
        Log(LogLevel::Warn, "malformed anchor " + text);
        return {0.5f, 0.5f};
    }
}

static ChildInclusionPolicy ReadChildPolicy(const std::string& text) {
    ChildInclusionPolicy policy{};
    try {
        ReadKey(text, &policy, fieldType<ChildInclusionPolicy>);
        return policy;
    } catch (const DataError&) {
        Log(LogLevel::Warn, "malformed child policy " + text);
        return ChildInclusionPolicy::Encapsulate;
    }
}

void ObjectRequest::ReadCells(const std::string& text) {
    isOfBoard = true;
    for (const std::string& each : Split(text, ":")) {
        const std::optional<GridIndex> cell = TryReadCell(each);
        if (cell) cells.push_back(*cell);
        // A part that can't be read is left out of cells but still takes its place here as a
        // default GridIndex, so avoidedCells has one entry for each part.
        avoidedCells.push_back(cell.value_or(GridIndex()));
    }
}

void ObjectRequest::ReadParameter(const std::string& parameter) {
    const std::size_t equals = parameter.find('=');
    // Refuses "=x" and "Type=", but a name without any equals sign passes and gets an empty value.
    if (equals == 0 || equals == parameter.size() - 1) return Log(LogLevel::Warn, "malformed query part " + parameter);
    const std::string name = parameter.substr(0, equals);
    const std::string value = equals == parameter.npos ? "" : parameter.substr(equals + 1);
    if (name == "Anchor")
        anchor = ReadAnchor(value);
    else if (name == "ChildPolicy")
        childPolicy = ReadChildPolicy(value);
    else if (name == "Indices")
        ReadCells(value);
    else if (name == "Type")
        types = Split(value, ":"), isOfBoard = true;
    else
        Log(LogLevel::Warn, "a query has no parameter " + name);
}

ObjectRequest ObjectRequest::FromText(const std::string& query) {
    ObjectRequest request;
    request.query = request.key = query;
    // Without a question mark, find returns npos, which fails this test too, and the whole query
    // stays the key. "@Pot?Type=x" gives the key "@Pot" and one parameter.
    if (const std::size_t mark = query.find('?'); mark < query.size() - 1) {
        request.key = query.substr(0, mark);
        for (const std::string& parameter : Split(query.substr(mark + 1), "&"))
            if (!parameter.empty()) request.ReadParameter(parameter);
    }
    // Looked at after the parameters are cut off. The sign picks the search by object name and
    // must go, or no name would match.
    request.isInScene = request.key.starts_with('@');
    if (request.isInScene) request.key.erase(0, 1);
    return request;
}

// ---- The objects ----

static void AddNamed(SceneObject& object, const std::string& name, std::vector<Ref<SceneObject>>& found) {
    // Depth first, with a parent ahead of its children. The branch below an inactive child is
    // skipped whole.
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
    // A negative time means that no search has run yet, so the first question searches at once.
    const bool isSearchDue = searched < 0 || now - searched >= secondsBetweenSearches;
    const bool mayBecomeMore = key.contains('#');
    // Objects that are all still there are not searched for again, unless the key has a '#' and
    // more may have come.
    if (isSearchDue && (found.empty() || mayBecomeMore || std::ranges::any_of(found, isGone)))
        found = Search(), searched = now;
    // Runs even when no search was due, so callers don't get an object that has gone in the
    // meantime.
    std::erase_if(found, isGone);
    return found;
}

Ref<SceneObject> ObjectRequest::Object() {
    auto objects = Objects();
    return objects.empty() ? nullptr : objects[0];
}

// ---- Their places ----

bool ObjectRequest::FindCells() {
    if (hasFoundCells) return true;
    const MatchGameController* match = LevelServices::Current().matchGame.MatchGameController();
    if (!match || !match->IsBoardReady()) return false;  // until then the board is another thread's
    // Cells given by Indices take precedence; the types are looked up when there are none.
    if (cells.empty())
        for (const GridEntity& entity : match->level.resolver->CurrentResolutionStage().model.Entities())
            if (Contains(types, entity.GridEntityTemplateID.ToText()))
                cells.insert(cells.end(), entity.GridIndices.begin(), entity.GridIndices.end());
    // Just a success is remembered. If no entity matches yet, the next call looks again.
    return hasFoundCells = !cells.empty();
}

static void AddBounds(const SceneObject& object, bool isWithChildren, std::vector<Rect>& rects) {
    rects.push_back(object.Bounds());
    if (!isWithChildren) return;
    for (const SceneObject* child : object.Children())
        if (child->IsActive()) AddBounds(*child, true, rects);
}

static Rect UnionOf(const std::vector<Rect>& rects) {
    // Needs at least one rectangle; both callers check for that.
    Rect all = rects[0];
    for (const Rect& rect : rects) all = all.Union(rect);
    return all;
}

static bool IsFadedOut(const SceneObject& object) {
    // Goes up through the parents, so an object with alpha 1 under a parent with alpha 0 counts as
    // faded out.
    return object.alpha <= 0 || (object.Parent() && IsFadedOut(*object.Parent()));
}

std::vector<Rect> ObjectRequest::Rects() {
    std::vector<Rect> rects;
    for (auto& object : Objects()) {
        // A faded object gives no rectangle, though Object() still returns it.
        if (IsFadedOut(*object)) continue;
        if (!IsOfBoard())
            AddBounds(*object, childPolicy != ChildInclusionPolicy::None, rects);
        else if (auto board = object->GetInChildren<GridView>(); board && board->HasLayout() && FindCells())
            for (GridIndex cell : cells) rects.push_back(board->RectOfCell(cell));
    }
    // Merges everything into one rectangle, across all the objects found and not for each by
    // itself.
    if (childPolicy == ChildInclusionPolicy::Encapsulate && !rects.empty()) rects = {UnionOf(rects)};
    return rects;
}

std::optional<Vec2> ObjectRequest::Position() {
    std::vector<Rect> rects = Rects();
    if (rects.empty()) return std::nullopt;
    const Rect all = UnionOf(rects);
    // An anchor of (0.5, 1) on a rectangle from (10, 20) with size (100, 40) gives (60, 60), the
    // middle of its top edge.
    const Vec2 point = all.Min() + all.Size() * anchor;
    if (!IsOfBoard()) return point;
    // On the board the result is the centre of the rectangle nearest to the anchor point, so that
    // it doesn't fall between cells. For centres (5, 5) and (15, 5) and the point (20, 5), that is
    // (15, 5).
    return std::ranges::min(rects, {}, [&](const Rect& rect) { return (rect.Center() - point).Length(); }).Center();
}

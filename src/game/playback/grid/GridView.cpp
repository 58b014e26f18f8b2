/*
 * Builds the board's scene objects and keeps, by entity ID, the view that stands for each drawn
 * entity. PopulateGridEntityViews fills an empty board from a model, and CorrectViews later
 * replaces what no longer agrees with one; both go through CreateEntityView, which picks the
 * template from the table, places the object in its layer and attaches its components. Views and
 * effects add themselves to the lists of animated views and ripples, which LateUpdate works
 * through each frame. The map does not keep views alive, so an entry may have lost its view and is
 * tested before use.
 */
#include "GridView.h"

#include "BoardParticles.h"
#include "EventObjectiveGridView.h"
#include "FullSizeLinkedSegmentView.h"
#include "GridViewScaler.h"
#include "ScreenShakeController.h"
#include "game/board/content/BoardContent.h"
#include "game/board/model/BoardQueries.h"
#include "game/playback/templates/ViewRecords.h"
#include "game/playback/views/EntityViewContainer.h"

GridView& GridView::Create(SceneObject& room, std::shared_ptr<const EntityViewTable> table, const Settings& settings) {
    SceneObject& object = SceneObject::Create("board", &room);
    auto& view = object.Add<GridView>();
    view.table = std::move(table);
    view.settings = settings;
    view.BoardEdgeView = &SceneObject::Create("tray", &object).Add<FullSizeLinkedSegmentView>();
    // The position in the array is the layer's number, and so gives its name.
    for (auto& layer : view.layers)
        layer = &SceneObject::Create(fmt::format("{}", ViewLayer(&layer - view.layers)), &object);
    SceneObject& particles = SceneObject::Create("particles", &object);
    // Takes the place of the Air layer among the children, so that these particles come before
    // that layer and after those below it.
    particles.SetSiblingIndex(view.layers[int(ViewLayer::Air)]->SiblingIndex());
    view.particles = &particles.Add<BoardParticles>();
    view.particlesAbove = &SceneObject::Create("particlesAbove", &object).Add<BoardParticles>();
    // More than the 4 of views brought to the front, so that effects sent from raised views are
    // not covered by them.
    view.particlesAbove->Object().order = 15;
    view.eventObjectives = &SceneObject::Create("eventObjectives", &object).Add<EventObjectiveGridView>();
    return view;
}

void GridView::SetGridLayout(const GridLayout& newLayout) {
    layout = newLayout;
    FitIntoRoom();
}

void GridView::FitIntoRoom() {
    // Remembered so that LateUpdate can tell when the room has changed its size.
    roomSize = Object().Parent()->Size();
    GridViewScaler(settings).ScaleAndCenterGridView(*this, layout, roomSize);
}

void GridView::NotifyDimensionsChanged() {
    OnDimensionsChanged.Raise();
    TokenSpawnLocationY = float(layout.Height);
}

static bool IsBoardTile(const GridEntity& entity) { return entity.GridEntityTemplateID == "BoardTile"; }

// Everything is built anew, in an order that matters: holders can only be filled and glows only
// switched on when all views exist, since an entity may come before the one it holds.
void GridView::PopulateGridEntityViews(const GridEntityModel& model) {
    Clear();
    PopulateFringes(model);
    for (const GridEntity& entity : model.Entities())
        if (!IsBoardTile(entity)) CreateEntityView(entity, model);
    ShowWhatViewsHold(model);
    for (const TokenGroupData& group : model.SpecialsGlowGroups.groupData())
        for (const GridEntity& entity : group.groupGridEntities)
            if (auto* view = GetGridEntityView(entity)) CombineAnimationInformation::SetIdleGlowEnabled(*view, true);
}

void GridView::PopulateFringes(const GridEntityModel& model) {
    std::vector<GridIndex> cells;
    // Tiles get no views of their own; their cells together give the edge of the board.
    for (const GridEntity& entity : model.Entities())
        if (IsBoardTile(entity)) cells.insert(cells.end(), entity.GridIndices.begin(), entity.GridIndices.end());
    BoardEdgeView->CalculateViewSegments(cells);
}

void GridView::ShowWhatViewsHold(const GridEntityModel& model) {
    for (const GridEntity& entity : model.Entities()) {
        auto* view = GetGridEntityView(entity);
        // Each step may find nothing, and then the entity is passed over.
        auto container = view ? view->Object().Get<EntityViewContainer>() : nullptr;
        auto* inner = container ? TryGetContainedEntity(model, entity) : nullptr;
        if (auto* innerView = inner ? GetGridEntityView(*inner) : nullptr) container->UpdateContainedEntity(*innerView);
    }
}

void GridView::Clear() {
    m_entityViews.clear();
    // Emptying the layers also removes copies, which are not in the map. The loop ends only
    // because Destroy takes the child out of its layer at once.
    for (auto& layer : layers)
        while (!layer->Children().empty()) layer->Children().back()->Destroy();
}

// A template without pictures still needs a view if it has records, as these attach components.
static bool IsDrawn(const EntityViewTemplate& look) { return !look.pictures.empty() || !look.records.empty(); }

void GridView::CorrectViews(const GridEntityModel& model) {
    // Goes through a copy, because DestroyGridEntityView erases from the map itself.
    for (auto& [id, view] : std::unordered_map(m_entityViews))
        if (!model.TryGet(NumericID(id)) && view) {
            Log(LogLevel::Warn, "The board still showed " + view->Object().name);
            DestroyGridEntityView(NumericID(id));
        }
    for (const GridEntity& entity : model.Entities()) {
        auto* look = IsBoardTile(entity) ? nullptr : LookOf(entity, model);
        if (!look || !IsDrawn(*look)) continue;
        auto* view = GetGridEntityView(entity);
        // A view is kept if it has the very template the table gives now, is active exactly when
        // the model does not hide the entity, and stands within 0.01 of a cell of its place.
        // Anything else is made anew.
        if (view && &view->Look() == look
            && view->Object().IsActiveSelf() != model.GetProperty(Property::HideEntityView, entity)
            && (view->GetTokenLocalPosition() - CalculatePositionForEntity(entity, model)).Length() < 0.01f)
            continue;
        Log(LogLevel::Warn, "The board did not show " + look->name + " at " + entity.Origin().ToString());
        DestroyGridEntityView(entity);
        CreateEntityView(entity, model);
    }
}

// ---- Views ----

GridEntityView* GridView::CreateEntityView(const GridEntity& entity, const GridEntityModel& model) {
    auto* look = table->Find(entity, model);
    // Having nothing to draw is no error, so callers must expect null.
    if (!look || !IsDrawn(*look)) return nullptr;
    // Only a living view counts; an entry whose view has gone is simply overwritten below.
    if (auto* known = GetGridEntityView(entity)) throw std::logic_error(known->Object().name + " is there already");
    GridEntityView& view = CreateView(*look, CalculatePositionForEntity(entity, model));
    view.Object().name = fmt::format("{}_{}View", entity.ID.Value, entity.GridEntityTemplateID.ToText());
    if (model.GetProperty(Property::HideEntityView, entity)) view.SetVisible(false);
    // Entered before SetUpView, so that components being attached can already find the view by its
    // ID.
    m_entityViews[entity.ID.Value] = &view;
    auto* definition = rules ? rules->library.TryGet(entity.GridEntityTemplateID) : nullptr;
    // The rule is pointed to, not copied, so the library must keep its definition for as long as
    // the view is sorted.
    if (definition && definition->dynamicZ) deepViews.push_back({&view, &*definition->dynamicZ});
    SetUpView(view, entity, model);
    return &view;
}

void GridView::SetUpView(GridEntityView& view, const GridEntity& entity, const GridEntityModel& model) {
    const EntityViewTemplate& look = view.Look();
    view.SetCells(entity.GridIndices);
    // A picture is unturned at a direction angle of -90, and an angle of 0 turns it by 90.
    if (look.turns)
        view.SetRotation(GridLayout::GetAngleFromDirection(model.GetProperty(Property::Direction, entity)) + 90);
    // All records attach first and only then does Setup run, so that a component can find the
    // others there.
    for (auto& [type, record] : look.records) record->Attach(view, entity, model);
    for (auto& component : view.Object().Components())
        if (auto* part = dynamic_cast<EntityViewComponent*>(component.get())) part->Setup(entity, model);
}

// Does not enter the view in the map; that is left to CreateEntityView.
GridEntityView& GridView::CreateView(const EntityViewTemplate& look, Vec2 place) {
    SceneObject& object = SceneObject::Create(look.name, layers[int(look.layer)].Get());
    auto& view = static_cast<GridEntityView&>(object.Add(std::make_unique<GridEntityView>(*this, look)));
    view.SetTokenLocalPosition(place);
    return view;
}

// Null both for an unknown ID and for a view that has gone.
GridEntityView* GridView::GetGridEntityView(NumericID id) const {
    auto found = m_entityViews.find(id.Value);
    return found == m_entityViews.end() ? nullptr : found->second.Get();
}

// The copy has no ID and no components from records. Lookups, corrections and ripples pass it by,
// so whoever asks for it has to destroy it, unless Clear does.
GridEntityView& GridView::CopyEntityView(const GridEntityView& view) {
    GridEntityView& copy = CreateView(view.Look(), view.GetTokenLocalPosition());
    copy.CopyLooksOf(view);
    return copy;
}

GridEntityView* GridView::RefreshEntityView(NumericID id, const GridEntityModel& model) {
    // Only forgets the old view, which stays in the scene for the caller to deal with. Without
    // this, CreateEntityView would throw.
    m_entityViews.erase(id.Value);
    auto* entity = model.TryGet(id);
    return entity ? CreateEntityView(*entity, model) : nullptr;
}

void GridView::DestroyGridEntityView(NumericID id) {
    if (auto* view = GetGridEntityView(id)) view->Object().Destroy();
    m_entityViews.erase(id.Value);
}

void GridView::DestroyGridEntityView(NumericID id, GridEntityView& view) {
    // After a refresh the ID may belong to a newer view, which must stay entered while the old one
    // goes.
    if (GetGridEntityView(id) == &view) m_entityViews.erase(id.Value);
    view.Object().Destroy();
}

std::vector<Ref<GridEntityView>> GridView::ViewsUnder(const GridEntityView& view) const {
    std::vector<Ref<GridEntityView>> found;
    for (auto& [id, other] : m_entityViews) {
        if (!other || other.Get() == &view) continue;
        Vec2 way = other->Middle() - view.Middle();
        // The other's middle must lie strictly inside this view's rectangle. For a width of 3, a
        // distance of 1 gives 2 < 3 and counts, while 2 gives 4 and does not.
        if (std::abs(way.x) * 2 < view.Cells().x && std::abs(way.y) * 2 < view.Cells().y) found.push_back(other);
    }
    return found;
}

// ---- Places ----

Vec2 GridView::CalculatePositionForEntity(const GridEntity& entity, const GridEntityModel& model) {
    return PositionOf(entity.Origin())
           + Vec2(model.GetProperty(Property::PositionOffsetX, entity),
                  model.GetProperty(Property::PositionOffsetY, entity));
}

GridIndex GridView::CellAt(Vec2 onCanvas) const {
    Vec2 place = FromCanvas(onCanvas);
    // Cells have their middles at whole numbers, so 2.4 lies in cell 2 and 2.5 in cell 3. Floor
    // matters below zero: -0.6 gives -1, where a plain cast would give 0.
    return {(int)std::floor(place.x + 0.5f), (int)std::floor(place.y + 0.5f)};
}

Rect GridView::RectOfCell(GridIndex cell) const {
    return Object().ToScreen().Bounds({float(cell.x) - 0.5f, float(cell.y) - 0.5f, 1, 1});
}

float GridView::DeepView::CalculateGridEntityZPosition() const {
    Vec2 place = view->GetTokenLocalPosition();
    // With a start of 0, 1 for each row and 0.1 for each column, a view at (2,3) gets 3.2.
    return rule->startPosZ + place.y * rule->incrementPosZ + place.x * rule->incrementPosZByX;
}

// Within their layer, nearer views are drawn later.
void GridView::SortByDepth() {
    // Views that have gone must leave first, as the sorting reads the place of each one.
    std::erase_if(deepViews, [](const DeepView& each) { return !each.view; });
    // The greatest depth comes first; views of equal depth keep their order, so they do not
    // flicker.
    std::ranges::stable_sort(deepViews, std::greater(), &DeepView::CalculateGridEntityZPosition);
    std::map<SceneObject*, int> lastInLayer;
    for (const DeepView& each : deepViews) {
        SceneObject& object = each.view->Object();
        int& last = lastInLayer[object.Parent()];
        // Each view moves to the highest index reached so far in its layer. If the far one is at 5
        // and the near one at 2, the near one goes to 5 and the far one slips to 4.
        last = std::max(last, object.SiblingIndex());
        object.SetSiblingIndex(last);
    }
}

// ---- Motion ----

void GridView::AnimateFromNowOn(GridEntityView& view) {
    // Entered once only, or its clips would advance twice in a frame.
    if (!Contains(animated, Ref(&view))) animated.push_back(&view);
}

void GridView::Emit(const std::string& effect, const EffectSource& source) {
    // A view with an order above 0 is drawn over the others, so its particles have to go to the
    // upper set.
    auto& where = source.view && source.view->Object().order.value_or(0) > 0 ? particlesAbove : particles;
    for (const ParticleEffect& part : table->FindEffect(effect)) {
        if (part.IsSeen()) where->Emit(part, source);
        // Points into the table, which must keep the effect until the ripple has run out.
        if (part.ripple > 0) ripples.push_back({&part, source.place});
        if (part.shakeScreen.empty()) continue;
        if (auto shaker = Object().GetInParents<ScreenShakeController>()) shaker->Shake(part.shakeScreen);
    }
}

// A wave pushes what it passes.
void GridView::PushViews(float seconds) {
    if (ripples.empty()) return;
    for (Ripple& ripple : ripples) ripple.age += seconds;
    // What remains has an age below its duration, so the share below stays under 1 and never
    // divides by zero. When the last ripple goes, the loop still runs this once and sets every
    // push back to nothing.
    std::erase_if(ripples, [](const Ripple& ripple) { return ripple.age >= ripple.effect->duration; });
    for (auto& [id, view] : m_entityViews) {
        if (!view) continue;
        view->pushed = {};
        for (auto& [effect, middle, age] : ripples) {
            Vec2 way = view->GetTokenLocalPosition() - middle;
            float part = age / effect->duration, distance = way.Length();
            // The wave is a growing ring. From size 0 to 6, at half its time it has radius 3: a
            // view at distance 3 gets half the ripple's strength, and one at 4 about 0.37 of that
            // half.
            float behind = distance - std::lerp(effect->size, effect->endSize, part);
            float strength = effect->ripple * (1 - part) * std::exp(-behind * behind);
            // A view right at the centre has no direction to go.
            if (distance > 0) view->pushed += way * (strength / distance);
        }
    }
}

void GridView::LateUpdate(float seconds) {
    if (HasLayout() && Object().Parent()->Size() != roomSize) FitIntoRoom();
    // Clips, particles and ripples all run on this scaled time.
    seconds *= playbackSpeed;
    time += seconds;
    for (auto& view : animated)
        if (view) view->AdvanceClips(seconds);
    // Dropped only after advancing, so that a view registered for a paused or removed clip still
    // gets its new pose.
    std::erase_if(animated, [](auto& view) { return !view || view->IsStill(); });
    particles->Advance(seconds);
    particlesAbove->Advance(seconds);
    PushViews(seconds);
    // Comes last, since depth depends on where the views stand now.
    SortByDepth();
}

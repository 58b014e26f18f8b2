#pragma once
// The board on the screen: a view for each entity, by its id, and the tray below them.
#include "GridEntityView.h"
#include "base/RandomNumberProvider.h"
#include "game/playback/MatchInterface.h"

struct BoardContent;
class BoardParticles;
class EventObjectiveGridView;
class FullSizeLinkedSegmentView;
struct GridEntityRuleDataDynamicZ;
class ScreenShakeController;
struct EffectSource;

class GridView : public Component {
public:
    struct Settings {                              // "gridViewSettings" of the match settings
        int maximumWidth = 9, maximumHeight = 10;  // the board that just fits, in cells: smaller ones keep its scale
        void Describe(Fields& fields) {
            fields("maximumWidth", maximumWidth);
            fields("maximumHeight", maximumHeight);
        }
    };

    // Below an object whose rectangle is the room for the board.
    static GridView& Create(SceneObject& room, std::shared_ptr<const EntityViewTable> table, const Settings& settings);

    void SetGridLayout(const GridLayout& layout);  // fits the board into its room, also when that changes
    const GridLayout& Layout() const { return layout; }
    bool HasLayout() const { return layout.Width > 0; }
    void NotifyDimensionsChanged();
    Event<> OnDimensionsChanged;
    Ref<FullSizeLinkedSegmentView> BoardEdgeView;

    std::shared_ptr<const BoardContent> rules;  // their DynamicZ says which of two neighbours is in front
    void PopulateGridEntityViews(const GridEntityModel& model);
    void Clear();
    // What an action left undone is made good.  Nothing is on its way then.
    void CorrectViews(const GridEntityModel& model);

    // ---- Views.  Null: what it would show is gone, or not drawn. ----
    const EntityViewTemplate* LookOf(const GridEntity& entity, const GridEntityModel& model) const {
        return table->Find(entity, model);
    }
    const EntityViewTemplate* LookOf(const std::string& name) const { return table->Find(name); }
    const ViewClip* FindClip(const std::string& name) const { return table->FindClip(name); }
    GridEntityView* CreateEntityView(const GridEntity& entity, const GridEntityModel& model);
    GridEntityView& CreateView(const EntityViewTemplate& look, Vec2 place);  // of no entity: whoever made it ends it
    void SetUpView(GridEntityView& view, const GridEntity& entity, const GridEntityModel& model);  // for an entity
    void RaiseView(GridEntityView& view) { view.Object().SetParent(*layers[int(ViewLayer::Air)]); }
    GridEntityView* GetGridEntityView(NumericID id) const;
    GridEntityView& CopyEntityView(const GridEntityView& view);                     // in its place; known to nobody
    GridEntityView* RefreshEntityView(NumericID id, const GridEntityModel& model);  // the old one stays, but unknown
    void DestroyGridEntityView(NumericID id);
    void DestroyGridEntityView(NumericID id, GridEntityView& view);
    const std::unordered_map<std::uint32_t, Ref<GridEntityView>>& AllEntityViews() const { return m_entityViews; }

    std::vector<Ref<GridEntityView>> ViewsUnder(const GridEntityView& view) const;  // that stand in its cells
    std::string collectibleCurrencyPicture;  // of the live event that gives one for tokens

    // ---- Places, in cells: the middle of the cell (x, y) is at (x, y) ----
    static Vec2 PositionOf(GridIndex cell) { return {float(cell.x), float(cell.y)}; }
    static Vec2 CalculatePositionForEntity(const GridEntity& entity, const GridEntityModel& model);
    float TokenSpawnLocationY = 0;          // the height from which new tokens drop in
    GridIndex CellAt(Vec2 onCanvas) const;  // may lie outside of the board
    Rect RectOfCell(GridIndex cell) const;  // on the canvas
    Vec2 FromCanvas(Vec2 onCanvas) const { return Object().ToScreen().Inverse() * onCanvas; }

    Ref<EventObjectiveGridView> eventObjectives;

    // ---- Motion ----
    float playbackSpeed = 1;      // of clips, projectiles and particles
    float time = 0;               // of theirs, since the board was made
    RandomNumberProvider random;  // of looks, not of the rules
    void AnimateFromNowOn(GridEntityView& view);
    void Emit(const std::string& effect, const EffectSource& source);
    void LateUpdate(float seconds) override;

private:
    struct Ripple {
        const ParticleEffect* effect;
        Vec2 middle;
        float age = 0;
    };
    struct DeepView {
        Ref<GridEntityView> view;
        const GridEntityRuleDataDynamicZ* rule;
        float CalculateGridEntityZPosition() const;  // smaller is nearer
    };
    void SortByDepth();
    void FitIntoRoom();
    void PopulateFringes(const GridEntityModel& model);
    void ShowWhatViewsHold(const GridEntityModel& model);
    void PushViews(float seconds);
    std::shared_ptr<const EntityViewTable> table;
    Settings settings;
    GridLayout layout{0, 0};
    Vec2 roomSize;                                  // that it was fitted into
    Ref<SceneObject> layers[5];                     // by ViewLayer
    Ref<BoardParticles> particles, particlesAbove;  // the latter above the interface, as the views that emit them
    std::unordered_map<std::uint32_t, Ref<GridEntityView>> m_entityViews;
    std::vector<Ref<GridEntityView>> animated;
    std::vector<Ripple> ripples;
    std::vector<DeepView> deepViews;
};

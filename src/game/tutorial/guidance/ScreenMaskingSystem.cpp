/*
 * Keeps a list of highlights and turns them into the holes of one mask that darkens the rest of
 * the screen. The holes are cut when a highlight is added, and again at each update while the list
 * has entries, since the objects may move, come or go. Update then counts the time without a hole,
 * and IsBlocking compares that count with the patience. From these two follow the fade, the
 * touches and whether the mask is active at all.
 */
#include "ScreenMaskingSystem.h"

static constexpr float fadeSeconds = 0.2f;

bool IsWithin(const SceneObject& object, const SceneObject& parent) {
    for (const SceneObject* each = &object; each; each = each->Parent())
        if (each == &parent) return true;
    return false;
}

void ScreenMaskingSystem::AddUnmaskedObjectRequest(ObjectRequest request, const std::string& shape) {
    // Only the first highlight starts the wait anew; one added to a waiting list shares the time
    // already spent.
    if (highlights.empty()) secondsWithoutHole = 0;
    // The same text replaces its entry, so a query stands in the list once and can be given
    // another shape.
    RemoveUnmaskedObjectRequest(request.ToText());
    highlights.push_back({std::move(request), shape});
    CutHoles();  // now: the next tap may come before the next update
}

void ScreenMaskingSystem::RemoveUnmaskedObjectRequest(const std::string& query) {
    std::erase_if(highlights, [&](const Highlight& each) { return each.request.ToText() == query; });
}

bool ScreenMaskingSystem::IsBlocking() const { return !highlights.empty() && secondsWithoutHole < patience; }

bool ScreenMaskingSystem::ShowsSomethingIn(const SceneObject& parent) {
    return std::ranges::any_of(highlights, [&](Highlight& each) {
        Ref<SceneObject> object = each.request.Object();
        return object && IsWithin(*object, parent);
    });
}

// Where four cells meet, their round corners would leave a gap: one more hole in the middle of each such square.
static std::vector<Rect> WithoutGaps(const std::vector<Rect>& cells) {
    std::vector<Rect> all = cells;
    auto isShown = [&](Vec2 place) {
        return std::ranges::any_of(cells, [=](const Rect& cell) { return cell.Contains(place); });
    };
    for (const Rect& cell : cells) {
        // The hole reaches from the middle of this cell to the middle of the diagonal one. With
        // cells of 80 and a middle at 40,40, the three others must be shown at 120,40, at 40,120
        // and at 120,120. Looking only towards greater x and y finds each square once.
        const Vec2 middle = cell.Center(), step = cell.Size();
        if (isShown(middle + Vec2{step.x, 0}) && isShown(middle + Vec2{0, step.y}) && isShown(middle + step))
            all.push_back({middle.x, middle.y, step.x, step.y});
    }
    return all;
}

// When nothing is highlighted any more, the last holes stay while the darkness fades, but take no more taps.
void ScreenMaskingSystem::CutHoles() {
    std::vector<ScreenMask::Hole> holes;
    for (Highlight& each : highlights) {
        const bool isOfBoard = each.request.IsOfBoard();
        const std::string shape = each.shape.empty() && isOfBoard ? "tutorial-cell" : each.shape;
        const std::vector<Rect> rects = each.request.Rects();
        for (const Rect& rect : isOfBoard ? WithoutGaps(rects) : rects)
            holes.push_back({rect, shape, isOfBoard ? rect.width / 8 : darkness->margin});
    }
    darkness->areHolesOpen = !holes.empty();
    if (!holes.empty()) darkness->holes = std::move(holes);
}

void ScreenMaskingSystem::Update(float seconds) {
    if (!highlights.empty()) {
        CutHoles();
        if (darkness->areHolesOpen)
            secondsWithoutHole = 0;
        else if (IsBlocking() && (secondsWithoutHole += seconds) >= patience)
            for (const Highlight& each : highlights)
                Log(LogLevel::Warn, "A tutorial wants to show what is not there: " + each.request.ToText());
    }
    SceneObject& object = darkness->Object();
    const bool isDark = IsBlocking() && darkness->areHolesOpen;
    const float step = seconds / fadeSeconds;
    // While the mask can be seen, a new strength is approached by one step at most: 0.05 seconds
    // give a step of 0.25, so 0.5 on its way to 0.9 becomes 0.75. An unseen mask takes the new
    // strength at once.
    shownAlpha = object.alpha > 0 ? std::clamp(alpha, shownAlpha - step, shownAlpha + step) : alpha;
    object.alpha = std::clamp(object.alpha + (isDark ? step : -step), 0.0f, 1.0f);
    object.takesTouches = IsBlocking();
    // A mask still waiting for its first hole has an alpha of 0, but must be active to take
    // touches; one that blocks no more stays active until it has faded out.
    object.SetActive(IsBlocking() || object.alpha > 0);
    darkness->color.alpha = std::uint8_t(255 * shownAlpha);
}

/*
 * Keeps the parts that make up one entity's picture and the clips playing on them, and draws the
 * result. Whatever starts, removes or retimes a clip, or starts a glow, registers the view with
 * the board through AnimateFromNowOn, and the board calls AdvanceClips until IsStill holds. Each
 * AdvanceClips moves the clips' times on, sends the effects that fell due and builds the poses
 * anew, which Draw then reads. Pictures, texts and shifts are written straight into the parts, so
 * they show at the next drawing without any registration.
 */
#include "GridEntityView.h"

#include "AnimationEvents.h"
#include "BoardParticles.h"
#include "GridView.h"
#include "engine/Engine.h"
#include "engine/Widgets.h"
#include "game/framework/effects/PerspectiveSprite.h"
#include "game/playback/templates/ViewRecords.h"

// The parts point into the template's pictures, so the template must outlive the view. A part that
// starts invisible still gets its entry, with an empty picture name, so that ShowPart can bring
// its picture back later.
GridEntityView::GridEntityView(GridView& gridView, const EntityViewTemplate& look) : gridView(gridView), look(&look) {
    for (const ViewPart& part : look.pictures)
        parts.push_back({&part, part.isVisible ? part.picture : "", {}, part.text, {.alpha = part.alpha}});
}

// An empty list leaves the former extent as it was.
void GridEntityView::SetCells(const GridIndexList& list) {
    if (list.empty()) return;
    GridIndex min = list.front(), max = min;
    for (GridIndex cell : list) {
        min = {std::min(min.x, cell.x), std::min(min.y, cell.y)};
        max = {std::max(max.x, cell.x), std::max(max.y, cell.y)};
    }
    // The extent is that of the rectangle around all cells. Cells (2,3), (3,3), (2,4) and (3,4)
    // give 2 by 2, and a middle of (2.5,3.5) - (2,3) = (0.5,0.5), counted from the first cell in
    // the list, where the object stands.
    cells = {float(max.x - min.x + 1), float(max.y - min.y + 1)};
    middle =
        Vec2(float(min.x + max.x), float(min.y + max.y)) * 0.5f - Vec2(float(list.front().x), float(list.front().y));
}

// Counters are kept for each type of action. After a change with counter 5, one with 3 is refused,
// while another with 5 still passes, so several changes of one stage can all be shown.
bool GridEntityView::TryClaimChange(const IGridViewAction& change) {
    int& latest = changeCounters[change.GridViewActionType];
    latest = std::max(latest, change.PlaybackCounter);
    return latest == change.PlaybackCounter;
}

// ---- Clips ----

bool GridEntityView::IsPlaying(const ViewClip* clip) const {
    // A clip that has ended but still holds its last pose counts as playing too.
    return std::ranges::find(playing, clip, &Playing::clip) != playing.end();
}

GridEntityView::Playable GridEntityView::PlayAnimationClip(const ViewClip* clip, bool unique) {
    if (!clip || (unique && IsPlaying(clip))) return 0;
    // Removing it first frees its slot and puts it at the end of the list, where it prevails over
    // the others.
    RemoveAnimationClip(clip);
    // When the slots are full the new clip is refused; no running one makes way for it.
    if (playing.size() == animationSlots) return 0;
    playing.push_back({clip, ++lastPlayable});
    gridView.AnimateFromNowOn(*this);
    return lastPlayable;
}

void GridEntityView::PlayIdleClip(const ViewClip* clip) {
    // The clip just begun is the last in the list, so back() is the right one. When
    // PlayAnimationClip returns 0, nothing is moved to a random time, and a clip that was already
    // playing keeps its own.
    if (PlayAnimationClip(clip, true) && clip->loops && Record<IdleAnimationRandomStart>())
        playing.back().time = gridView.random.NextSingle(0, clip->length);
}

void GridEntityView::RemovePlayable(Playable playable) {
    std::erase_if(playing, [&](const Playing& each) { return each.playable == playable; });
    gridView.AnimateFromNowOn(*this);
}

void GridEntityView::PlayAnimationClipExclusively(const ViewClip* clip) {
    // With the list emptied a slot is certainly free, so only a null clip can fail to begin.
    playing.clear();
    PlayAnimationClip(clip);
}

void GridEntityView::RemoveAnimationClip(const ViewClip* clip) {
    std::erase_if(playing, [&](const Playing& each) { return each.clip == clip; });
    gridView.AnimateFromNowOn(*this);  // or it would keep the last pose
}

// Does nothing for a clip that is not playing. The count of effects sent stays as it is: going
// back repeats none, and going ahead sends the skipped ones at the next advance. A paused clip
// counts as still, so the board advances the view to show the new time and then lets go of it.
void GridEntityView::SetClipTime(const ViewClip* clip, float time, bool isPaused) {
    auto found = std::ranges::find(playing, clip, &Playing::clip);
    if (found == playing.end()) return;
    found->time = time;
    found->isPaused = isPaused;
    gridView.AnimateFromNowOn(*this);
}

float GridEntityView::TimeLeftOf(const ViewClip* clip) const {
    auto found = std::ranges::find(playing, clip, &Playing::clip);
    // The time of a clip that does not loop runs on past its length, hence the lower bound of 0.
    // For a looping clip this is what is left of the current round.
    return found == playing.end() ? 0 : std::max(0.0f, clip->length - found->time);
}

// Clips give the order as a fraction: 1.4 becomes 1, and 1.5 becomes 2.
static int SortOrderOf(const ViewPose& pose) { return int(pose.sortOrder + 0.5f); }

// A clip that has ended holds its last pose until it is removed.
void GridEntityView::AdvanceClips(float seconds) {
    for (std::size_t i = 0; i < playing.size(); ++i) {
        Playing& each = playing[i];
        const ViewClip& clip = *each.clip;
        if (!each.isPaused) each.time += seconds;
        // The loop stops at the first effect not yet due, so a clip's effects must be sorted by
        // time. A long frame may send several at once.
        while (each.effects < clip.effects.size() && clip.effects[each.effects].first <= each.time)
            Emit(clip.effects[each.effects++].second);
        // Effects are sent before the time wraps, so that those near the end of a round are not
        // lost. A length of 0 must not reach fmod, which would give NaN.
        if (!clip.loops || each.time < clip.length || clip.length <= 0) continue;
        // With a length of 2, a time of 2.2 becomes 0.2, and an effect at 0.1 is sent at the next
        // advance.
        each.time = std::fmod(each.time, clip.length);
        each.effects = 0;
    }
    // The object's order follows the clips only while it still equals what they last gave. If a
    // clip raised it to 3 and an action then set 4, the end of the clip leaves the 4 alone.
    int orderBefore = SortOrderOf(pose);
    Pose();
    // This has to follow Pose, which sets the shine back that the glow adds to.
    if (glow) AdvanceGlow(seconds);
    // An order that an action has given it prevails.
    if (int order = SortOrderOf(pose); order != orderBefore && Object().order.value_or(0) == orderBefore)
        Object().order = order == 0 ? std::nullopt : std::optional(order);
}

void GridEntityView::Pose() {
    // Starting from nothing each time is what lets a removed clip leave no trace. Clips apply in
    // the order in which they began, so later ones write over or add to earlier ones.
    pose = {};
    for (Part& part : parts) part.pose = {.alpha = part.look->alpha};
    for (const Playing& each : playing) {
        each.clip->whole.Apply(pose, each.time);
        for (auto& [name, tracks] : each.clip->parts)
            for (Part& part : parts)
                if (part.look->name == name) tracks.Apply(part.pose, each.time);
    }
}

void GridEntityView::StartShowGlow(float seconds) {
    if (glow || !Object().IsActive() || !Record<TokenAnimationEvents>()) return;
    glow = Glow{seconds};
    gridView.AnimateFromNowOn(*this);
}

void GridEntityView::AdvanceGlow(float seconds) {
    glow->time += seconds;
    // Ending here keeps the fraction below 1, and a duration of 0 never gets to the division.
    if (glow->time >= glow->duration) return glow.reset();
    // The record is there, because StartShowGlow starts no glow without it and the template of a
    // view does not change.
    const GemGlowComponent& settings = Record<TokenAnimationEvents>()->gemGlowComponent;
    auto target = std::ranges::find_if(parts, [&](const Part& part) {
        return settings.targetSprite.empty() || part.look->name == settings.targetSprite;
    });
    if (target != parts.end()) target->pose.shine += settings.AlphaAt(glow->time / glow->duration);
}

bool GridEntityView::IsStill() const {
    // With no clips at all this holds as well. Paused and ended clips need no further advance,
    // since the pose stays as last built.
    return !glow && std::ranges::all_of(playing, [](const Playing& each) {
        return each.isPaused || (!each.clip->loops && each.time >= each.clip->length);
    });
}

// ---- Looks ----

void GridEntityView::SetPicture(const std::string& name, const std::string& picture) {
    // Dropping the found picture makes DrawParts look the new one up; an unchanged name spares
    // that search.
    for (Part& part : parts)
        if (part.look->name == name && part.pictureName != picture) part.pictureName = picture, part.picture = nullptr;
}

void GridEntityView::CopyLooksOf(const GridEntityView& other) {
    parts = other.parts;
    // The copied parts may point into these, so both views must share their ownership. Running
    // clips are not copied, only the pose each part has at this moment.
    ownParts = other.ownParts;
    cells = other.cells, middle = other.middle, isMirrored = other.isMirrored;
    SetTokenLocalPosition(other.GetTokenLocalPosition());
    Object().rotation = other.Object().rotation;
    Object().order = other.Object().order;
}

void GridEntityView::ResetPicture(const std::string& name) {
    for (const Part& part : parts)
        if (part.look->name == name) return SetPicture(name, part.look->isVisible ? part.look->picture : "");
}

void GridEntityView::ShowPart(const std::string& name, bool isVisible) {
    for (const Part& part : parts)
        if (part.look->name == name) return SetPicture(name, isVisible ? part.look->picture : "");
}

void GridEntityView::SetText(const std::string& name, std::string text) {
    // Otherwise parts without a name would all take the text.
    if (name.empty()) return;
    for (Part& part : parts)
        if (part.look->name == name) part.text = text;
}

void GridEntityView::MovePart(const std::string& name, float pixels) {
    for (Part& part : parts)
        if (part.look->name == name) part.moved += pixels;
}

const std::string& GridEntityView::PictureOf(const std::string& name) const {
    // Static, so that the returned reference outlives the call.
    static const std::string none;
    for (const Part& part : parts)
        if (part.look->name == name) return part.pictureName;
    return none;
}

// The first part is the one drawn furthest behind, so AddPartBehind changes which picture this
// gives.
const std::string& GridEntityView::MainPicture() const { return parts.empty() ? PictureOf("") : parts[0].pictureName; }

std::string GridEntityView::Shown() const {
    std::string all;
    for (const Part& part : parts)
        for (auto& text : {part.pictureName, part.text})
            if (!text.empty()) all += (all.empty() ? "" : " ") + text;
    return all;
}

void GridEntityView::AddPart(ViewPart part) {
    // Each own part has its own allocation, so the pointers in parts stay valid when this list
    // grows.
    auto& own = ownParts.emplace_back(std::make_shared<const ViewPart>(std::move(part)));
    parts.push_back({own.get(), own->picture, {}, own->text, {}});
}

void GridEntityView::AddPartBehind(ViewPart part) {
    AddPart(std::move(part));
    // Parts are drawn in list order, so the last becomes the first: A, B, C turns into C, A, B.
    std::ranges::rotate(parts, parts.end() - 1);
}

void GridEntityView::RemoveParts(const std::string& name) {
    // The parts go first, because their names are read through pointers into ownParts.
    std::erase_if(parts, [&](const Part& part) { return part.look->name == name; });
    std::erase_if(ownParts, [&](auto& part) { return part->name == name; });
}

void GridEntityView::Emit(const std::string& effect) {
    // Effects that are animation events are dealt with there; the rest go to the board as
    // particles, ripples or shaking.
    if (!TryTriggerAnimationEvent(*this, effect))
        gridView.Emit(effect, {Middle(), look->color, Object().rotation, this});
}

void GridEntityView::Draw(Painter& painter, const Rect&) {
    if (!IsVisible) return;
    // Equal heights, as by default, mean that nothing is hidden.
    if (hidden.from >= hidden.to) return DrawParts(painter);
    auto drawWithin = [&](const Rect& seen) {
        painter.BeginClip(seen);
        DrawParts(painter);
        painter.EndClip();
    };
    // Board heights become heights in the view's own space, where it reaches from -0.5 to cells.y
    // - 0.5. For one cell at y 5.75, hidden from 4 to 6, they are -1.75 and 0.25: nothing shows
    // below, and only the strip from 0.25 to 0.5 shows above.
    const float from = hidden.from - Object().y, to = hidden.to - Object().y;
    if (from > -0.5f) drawWithin({-8, -8, 16, 8 + from});
    if (to < cells.y - 0.5f) drawWithin({-8, to, 16, 8});
}

Vec2 GridEntityView::SizeOf(const Part& part) const {
    const Picture& picture = *part.picture;
    // In pixels of the art. A width given by the look keeps the proportions: 200 by 100 with width
    // 50 becomes 50 by 25.
    if (!part.look->fills) return picture.size * (part.look->width > 0 ? part.look->width / picture.size.x : 1);
    // A filling part spans all cells across, but takes their height only if the picture has a top
    // or bottom border; else it keeps its own.
    return {cells.x * cellPixels, picture.top + picture.bottom > 0 ? cells.y * cellPixels : picture.size.y};
}

// Draws a part of a picture, given in fractions from its lower left corner.
static void DrawPiece(Painter& painter, const Picture& picture, Vec2 size, const Rect& part, Color color, float shine) {
    Picture piece = picture;
    // The texture counts from the top while the part counts from below, hence the flip: the lower
    // half, ending at 0.5, starts halfway down the texture.
    piece.uv = {picture.uv.x + picture.uv.width * part.x, picture.uv.y + picture.uv.height * (1 - part.Max().y),
                picture.uv.width * part.width, picture.uv.height * part.height};
    Rect where = {size.x * (part.x - 0.5f), size.y * (part.y - 0.5f), size.x * part.width, size.y * part.height};
    painter.Draw(piece, where, color);
    if (shine > 0) painter.Draw(piece, where, color.Faded(shine), Blend::Add);
}

static void DrawNumber(Painter& painter, const std::string& text, float size) {
    const NamedTextStyle& named = Engine::Current().TextStyleOf("Plum");
    TextStyle style{.font = named.font,
                    .size = size,
                    .color = named.color,
                    .outline = named.outline * size,
                    .outlineColor = named.outlineColor,
                    .outlineDrop = named.outlineDrop * size};
    // Shifted by half its size, the number stands centred on its part.
    auto shaped = Engine::Current().texts.Shape(text, style, 0);
    TextShaper::Draw(painter, *shaped, Vec2(-shaped->size.x, shaped->size.y) * 0.5f, style);
}

// Like a door towards the player, whose free edge comes nearer.
void GridEntityView::SwingOpen(Painter& painter, const Transform& place) const {
    // The origin moves to the hinged edge, so that the turn leaves this edge in place. For 2 by 1
    // cells and hinge (-1,0) the edge is (-1,0), the rectangle then runs from x 0 to 2, and a fold
    // of 0.5 turns it by 45 degrees.
    const Vec2 edge = hinge * cells * 0.5f;
    const float degrees = 90 * pose.fold;
    painter.transform = place * Transform::Of(edge);
    Perspective{.rotationX = hinge.y * degrees,
                .rotationY = -hinge.x * degrees,
                .perspectiveRange = 4,
                .lockLeftSide = hinge.x < 0,
                .lockRightSide = hinge.x > 0,
                .lockTopSide = hinge.y > 0,
                .lockBottomSide = hinge.y < 0}
        .Tilt(painter, Rect::Between(cells * -0.5f - edge, cells * 0.5f - edge));
}

void GridEntityView::DrawParts(Painter& painter) {
    Transform place = painter.transform * Transform::Of(middle + pushed, 0, {isMirrored ? -1.0f : 1.0f, 1});
    if (pose.fold > 0) SwingOpen(painter, place);
    place = place * pose.ToTransform();
    if (look->size > 0) {
        // The smaller side decides: a look of size 1 on 2 by 3 cells is drawn twice as large.
        float scale = std::min(cells.x, cells.y) / look->size;
        place = place * Transform::Of({}, 0, {scale, scale});
    }
    // Kept from before the loop, as each part overwrites the painter's value and must not inherit
    // the fading of the part before.
    float alpha = painter.alpha;
    for (Part& part : parts) {
        if (part.pictureName.empty() && part.text.empty()) continue;
        const ViewPart& look = *part.look;
        if (!part.picture && part.text.empty()) part.picture = Engine::Current().pictures.Find(part.pictureName);
        Vec2 size = part.picture ? SizeOf(part) : Vec2(), pivot = look.pivot * size;
        // Offsets are in art pixels, 112 to a cell. The part's pose acts between the shift to the
        // pivot and the shift back, so it turns and scales about the pivot.
        painter.transform = place * Transform::Of((Vec2(look.x + part.moved, look.y) + pivot) * (1 / cellPixels))
                            * part.pose.ToTransform()
                            * Transform::Of(pivot * (-1 / cellPixels), look.rotation, {1 / cellPixels, 1 / cellPixels});
        painter.alpha = alpha * pose.alpha * part.pose.alpha;
        if (!part.text.empty()) {
            if (isMirrored) painter.transform = painter.transform * Transform::Of({}, 0, {-1, 1});  // stays readable
            // A part with text shows only that, and its width serves as the size of the text.
            DrawNumber(painter, part.text, look.width);
            continue;
        }
        float shine = pose.shine + part.pose.shine;
        Vec2 apart = {pose.apartX, pose.apartY};
        if (apart == Vec2()) {
            // A share of 0.25 across shows only the left quarter of the picture.
            DrawPiece(painter, *part.picture, size, {0, 0, part.pose.across, part.pose.up}, look.color, shine);
            continue;
        }
        // The halves turn as they fall away from each other.
        bool isAcross = apart.y != 0;
        Transform whole = painter.transform;
        for (float side : {-0.5f, 0.5f}) {
            // Each half goes half the way: with apart.x = 1 the left one moves 56 pixels to the
            // left and turns by 20, the right one mirrors it. A y other than 0 splits the picture
            // into a lower and an upper half instead.
            painter.transform = whole * Transform::Of(apart * (side * cellPixels), (apart.x - apart.y) * side * -40);
            Rect half = isAcross ? Rect(0, side > 0 ? 0.5f : 0, 1, 0.5f) : Rect(side > 0 ? 0.5f : 0, 0, 0.5f, 1);
            DrawPiece(painter, *part.picture, size, half, look.color, shine);
        }
    }
    // Or a bend set for the swing would carry over to whatever is drawn next.
    painter.bend = nullptr;
}

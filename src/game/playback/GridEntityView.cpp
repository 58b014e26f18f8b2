/*
 * Draws one thing on the board from the pictures of its template and moves them by clips.
 * AdvanceClips moves the playing clips on, sends the effects that are due and lets Pose work out
 * the poses anew; DrawParts combines these with the fixed place of each part. Template parts and
 * clips are held by pointer, so they have to outlive their use here.
 */
#include "GridEntityView.h"

#include "GridView.h"
#include "engine/Engine.h"

GridEntityView::GridEntityView(GridView& gridView, const EntityViewTemplate& look) : gridView(gridView), look(&look) {
    // An invisible part gets an empty name, which DrawParts skips until SetPicture names a
    // picture.
    for (const ViewPart& part : look.pictures)
        parts.push_back({&part, part.isVisible ? part.picture : "", nullptr, {}});
}

// ---- Clips ----

bool GridEntityView::IsPlaying(const ViewClip* clip) const {
    return std::ranges::find(playing, clip, &Playing::clip) != playing.end();
}

bool GridEntityView::PlayAnimationClip(const ViewClip* clip, bool unique) {
    if (!clip || (unique && IsPlaying(clip))) return false;
    // A restarted clip gives up its own slot first, so it can start again even when all slots are
    // taken.
    RemoveAnimationClip(clip);
    if (playing.size() == animationSlots) return false;
    playing.push_back({clip});
    gridView.AnimateFromNowOn(*this);
    return true;
}

void GridEntityView::PlayAnimationClipExclusively(const ViewClip* clip) {
    playing.clear();
    PlayAnimationClip(clip);
}

void GridEntityView::RemoveAnimationClip(const ViewClip* clip) {
    std::erase_if(playing, [&](const Playing& each) { return each.clip == clip; });
}

void GridEntityView::SetClipTime(const ViewClip* clip, float time, bool isPaused) {
    auto found = std::ranges::find(playing, clip, &Playing::clip);
    if (found == playing.end()) return;
    // The count of sent effects stays as it is: going back repeats none, and those skipped by a
    // jump ahead are sent at the next advance.
    found->time = time;
    found->isPaused = isPaused;
}

// A clip that has ended holds its last pose until it is removed.
void GridEntityView::AdvanceClips(float seconds) {
    for (std::size_t i = 0; i < playing.size(); ++i) {
        Playing& each = playing[i];
        const ViewClip& clip = *each.clip;
        if (!each.isPaused) each.time += seconds;
        // Relies on the effects being sorted by time, since a later one waits for those before it.
        while (each.effects < clip.effects.size() && clip.effects[each.effects].first <= each.time)
            Emit(clip.effects[each.effects++].second);
        // Zero lengths are kept away from the fmod below, which would give NaN.
        if (!clip.loops || each.time < clip.length || clip.length <= 0) continue;
        // The surplus is kept: a loop of 1 second at 1.3 goes on at 0.3, and the effects up to
        // there follow at the next advance.
        each.time = std::fmod(each.time, clip.length);
        each.effects = 0;
    }
    Pose();
}

void GridEntityView::Pose() {
    // Starting from neutral poses means that a removed clip leaves nothing behind.
    pose = {};
    for (Part& part : parts) part.pose = {};
    for (const Playing& each : playing) {
        each.clip->whole.Apply(pose, each.time);
        for (auto& [name, tracks] : each.clip->parts)
            for (Part& part : parts)
                if (part.look->name == name) tracks.Apply(part.pose, each.time);
    }
}

bool GridEntityView::IsStill() const {
    // True without clips as well; a loop that isn't paused never counts as still.
    return std::ranges::all_of(playing, [](const Playing& each) {
        return each.isPaused || (!each.clip->loops && each.time >= each.clip->length);
    });
}

// ---- Looks ----

void GridEntityView::SetPicture(const std::string& name, const std::string& picture) {
    for (Part& part : parts)
        if (part.look->name == name && part.pictureName != picture) part.pictureName = picture, part.picture = nullptr;
}

void GridEntityView::CopyLooksOf(const GridEntityView& other) {
    // The parts now point into the other view's template, while look stays this view's own and
    // still colours its effects.
    parts = other.parts;
    SetTokenLocalPosition(other.GetTokenLocalPosition());
    Object().rotation = other.Object().rotation;
    Object().order = other.Object().order;
}

void GridEntityView::Emit(const std::string& effect) { gridView.Emit(effect, GetTokenLocalPosition(), look->color); }

void GridEntityView::Draw(Painter& painter, const Rect&) {
    if (!IsVisible) return;
    if (!hiddenAbove) return DrawParts(painter);
    // The distance from this view's middle up to the line. With the line at 5 and y at 4.8 the
    // clip ends 0.2 above the middle; at y 5.5 nothing is drawn.
    float room = *hiddenAbove - Object().y;
    if (room <= -0.5f) return;
    painter.BeginClip({-1, -1, 2, 1 + room});
    DrawParts(painter);
    painter.EndClip();
}

void GridEntityView::DrawParts(Painter& painter) {
    Transform place = painter.transform * pose.ToTransform();
    // Read once before the loop, which overwrites painter.alpha; otherwise the fading of one part
    // would carry over to the next.
    float alpha = painter.alpha;
    for (Part& part : parts) {
        if (part.pictureName.empty()) continue;
        if (!part.picture) part.picture = Engine::Current().pictures.Find(part.pictureName);
        const ViewPart& look = *part.look;
        // A width of 50 draws a 100 by 80 picture as 50 by 40; a width of 0 keeps its own size.
        Vec2 size = part.picture->size * (look.width > 0 ? look.width / part.picture->size.x : 1);
        // The part's pose stands outside the scaling, so clips move parts in cells, whereas look.x
        // and look.y are in pixels.
        painter.transform =
            place * part.pose.ToTransform()
            * Transform::Of(Vec2(look.x, look.y) * (1 / cellPixels), look.rotation, {1 / cellPixels, 1 / cellPixels});
        painter.alpha = alpha * pose.alpha * part.pose.alpha;
        Rect where = {-size.x / 2, -size.y / 2, size.x, size.y};
        painter.Draw(*part.picture, where, look.color);
        if (float shine = pose.shine + part.pose.shine; shine > 0)
            painter.Draw(*part.picture, where, look.color.Faded(shine), Blend::Add);
    }
}

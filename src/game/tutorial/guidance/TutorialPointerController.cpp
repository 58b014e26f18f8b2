/*
 * Leads one hand and a list of arrows after the objects they point at. What the hand is to show
 * stands in pointing, while the active state of the hand object tells whether it is on the screen.
 * The two differ while a target is awaited and while the hand fades out. Update joins them: it
 * calls Show once all targets have a place, and dismisses the hand when one is lost. The end of
 * the Dismiss clip is what finally switches the hand off.
 */
#include "TutorialPointerController.h"

#include "ScreenMaskingSystem.h"
#include "engine/Engine.h"
#include "engine/Widgets.h"

static const Color red = {224, 51, 91, 255}, blue = {58, 134, 232, 255};

void TutorialArrow::Show(const std::string& animation, const std::string& picture) {
    static const std::map<std::string, float> turns = {{"Up", 0}, {"Left", 90}, {"Down", 180}, {"Right", 270}};
    const bool isRed = picture.starts_with("Red");
    // The colour is cut off to find the turn: "RedUp" loses three letters, "BlueLeft" four. The
    // minimum keeps substr within a shorter name, which then ends in the DataError below instead
    // of an out_of_range.
    auto turn = turns.find(picture.substr(isRed ? 3 : std::min<std::size_t>(4, picture.size())));
    if (turn == turns.end()) throw DataError("there is no arrow " + picture);
    arrow->Object().rotation = turn->second;
    arrow->color = isRed ? red : blue;
    if (auto animator = Object().Get<Animator>()) animator->Play(animation);
}

// ---- The hand ----

void TutorialPointerController::Created() {
    animator = hand->Get<Animator>();
    animator->done.Add(this, &TutorialPointerController::OnClipDone);
}

// Expects at least one request, as the first is read without asking. A hand already shown fades
// out first; Update leaves the new pointing waiting until that clip is done.
void TutorialPointerController::Point(Pointing next) {
    if (pointing && PointerDisplaying()) DismissPointer();
    pointing = std::move(next);
    // Places the hand in this frame if its targets are there, without counting any time.
    Update(0);
}

void TutorialPointerController::DismissPointer() {
    pointing.reset();
    if (PointerDisplaying() && !animator->IsPlaying("Dismiss")) animator->Play("Dismiss");
}

void TutorialPointerController::OnClipDone(const std::string& clip) {
    if (clip == "Dismiss") hand->SetActive(false);
}

void TutorialPointerController::Show() {
    // In the order of Gesture, whose value is the index.
    static constexpr const char* clips[] = {"Tap", "DoubleTap", "SwipeAnim"};
    seconds = 0;
    if (pointing->gesture == Gesture::Tap) {  // the others point as the tap before them
        turned->rotation = pointing->pointsDown ? 180 : 0;
        turned->scaleX = pointing->isFlipped ? -1 : 1;
    }
    turned->alpha = 1;  // the last hand has faded out
    hand->SetActive(true);
    animator->Play(clips[int(pointing->gesture)]);
}

Vec2 TutorialPointerController::PlaceOfHand(const std::vector<Vec2>& targets) const {
    // A single target takes the offset; a swipe ignores it and runs between its two targets. With
    // the default curve of 1.4 seconds, second 1.5 is 0.1 into the next round and the hand rests
    // at the start; second 2.6 is 1.2 into it and the hand rests at the end.
    if (targets.size() < 2) return targets[0] + pointing->offset;
    const float length = drag.keys.back().time;
    return targets[0] + (targets[1] - targets[0]) * drag.At(std::fmod(seconds, length), 0);
}

void TutorialPointerController::Update(float passed) {
    for (Arrow& each : arrows) {
        auto place = each.request.Position();
        // An arrow without its object is only made invisible, so it returns with the object.
        each.view->Object().alpha = place ? 1 : 0;
        if (place) each.view->Object().SetPosition(*place + each.offset);
    }
    if (!pointing) return;
    std::vector<Vec2> targets;
    for (ObjectRequest& request : pointing->requests)
        if (auto place = request.Position()) targets.push_back(*place);
    // All or nothing: a swipe of which one end is missing is not shown.
    const bool isThere = targets.size() == pointing->requests.size();
    const bool isLeaving = PointerDisplaying() && animator->IsPlaying("Dismiss");
    if (isLeaving) return;
    // This also clears pointing, so the hand does not return when the object does.
    if (PointerDisplaying() && !isThere) return DismissPointer();
    if (!isThere) return;
    if (!PointerDisplaying()) Show();
    seconds += passed;
    // Only the inner object waits for the delay. The hand itself is active from the start, so
    // PointerDisplaying is already true and Show is not called again.
    turned->SetActive(seconds >= pointing->delay);
    hand->SetPosition(PlaceOfHand(targets));
}

std::optional<Vec2> TutorialPointerController::Target() {
    return pointing && PointerDisplaying() ? pointing->requests[0].Position() : std::nullopt;
}

bool TutorialPointerController::PointsInto(const SceneObject& parent) {
    // Unlike Target, this does not ask whether the hand is shown: a tutorial still waiting to
    // point into a popup must not be hidden behind it. For a swipe only the start counts.
    Ref<SceneObject> object = pointing ? pointing->requests[0].Object() : nullptr;
    return object && IsWithin(*object, parent);
}

// ---- The arrows ----

void TutorialPointerController::AddArrow(ObjectRequest request, const std::string& animation,
                                         const std::string& picture, Vec2 offset) {
    Arrow& added = arrows.emplace_back(std::move(request), offset, arrowTemplate.Create(Object()));
    added.view->Show(animation, picture);
}

void TutorialPointerController::DismissArrow(const std::string& key) {
    // Takes the first arrow with this key; a second one on the same object needs another call.
    auto found = std::ranges::find_if(arrows, [&](const Arrow& each) { return each.request.Key() == key; });
    if (found == arrows.end()) return;
    found->view->Object().Destroy();
    arrows.erase(found);
}

void TutorialPointerController::DismissAllArrows() {
    for (Arrow& each : arrows) each.view->Object().Destroy();
    arrows.clear();
}

void TutorialPointerController::Dismiss(bool skipAnimation) {
    DismissAllArrows();
    DismissPointer();
    if (skipAnimation) hand->SetActive(false);
}

void TutorialPointerController::Describe(Fields& fields) {
    fields("hand", hand).Required();
    fields("turned", turned).Required();
    fields("drag", drag);
    fields("arrowTemplate", arrowTemplate);
}

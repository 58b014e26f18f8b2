/*
 * Draws the side map as pages of numbered nodes, with a pin that jumps to the level now reached.
 * Setup builds the pages and puts the pin where it last stood; MovePin then redraws the nodes and
 * takes the pin on. LastLevelIndicated, kept in the event's saved state, links the two. isMoving
 * bars page turns by the arrows while an animation runs.
 */
#include "SideMapProgressBar.h"

#include "engine/Engine.h"
#include "game/events/popups/EventPicture.h"
#include "game/framework/utilities/CoroutineUtils.h"

static constexpr float besidePin = 100;

// ---- A level ----

void SideMapLevelNode::Setup(const SideMapEvent& event, int level, int reached) {
    // Levels count from 0 and fall into three states. With 3 reached, 0 to 2 are done, 3 is the
    // present one and the rest lie ahead.
    const bool isDone = level < reached;
    const std::vector<RewardPayout> payouts = event.PayoutsOfLevel(level);
    static constexpr Color green = {24, 112, 53, 255}, yellow = {191, 102, 8, 255}, blue = {35, 80, 178, 255};
    ShowEventPicture(*node, isDone             ? event.Picture("ProgressBarFullDotImageRel")
                            : level == reached ? "node-now"
                                               : event.Picture("ProgressBarEmptyDotImageRel"));
    number->text = std::to_string(level + 1);
    number->outlineColor = isDone ? green : level == reached ? yellow : blue;
    check->SetActive(isDone);
    hamper->SetActive(!isDone && !payouts.empty());
    // On the present level the hamper steps aside for the pin, towards the middle: a node at x =
    // 80 puts it at -100, one at x = -80 at 100.
    hamper->x = level != reached ? 0 : Object().x > 0 ? -besidePin : besidePin;
    ShowEventPicture(*hamperImage, event.Picture("ProgressBarHamperImageRel"));
    tooltip->Setup(payouts);
}

void SideMapLevelNode::PlayCompletion() { animator->Play("NowCompleted"); }

void SideMapLevelNode::Describe(Fields& fields) {
    fields("node", node).Required();
    fields("number", number).Required();
    fields("check", check).Required();
    fields("hamper", hamper).Required();
    fields("hamperImage", hamperImage).Required();
    fields("tooltip", tooltip).Required();
    fields("pinPlace", pinPlace).Required();
    fields("animator", animator).Required();
    fields.Operation("OnRewardedButtonClick", &SideMapLevelNode::OnRewardedButtonClick).Required();
}

// ---- A page ----

void SideMapLevelNodeGroup::Setup(const SideMapEvent& event, int firstLevel, int reached) {
    for (int i = 0; i < Size(); ++i) {
        const int level = firstLevel + i;
        Node(i).Object().SetActive(level < event.LevelCount());
        // A link leads to the next level, so the last level has none. With 12 levels and 5 nodes a
        // page, the third page shows levels 10 and 11 and a link only for 10.
        links.at(std::size_t(i))->SetActive(level + 1 < event.LevelCount());
        if (level < event.LevelCount()) Node(i).Setup(event, level, reached);
    }
}

void SideMapLevelNodeGroup::Describe(Fields& fields) {
    fields("nodes", nodes).Required();
    fields("links", links).Required();
}

// ---- The path ----

void SideMapProgressBar::Created() {
    pages->OnPositionReached.Add(this, [this](int, Slideshow::SwipeDirection) { UpdateArrows(); });
}

void SideMapProgressBar::Setup(Ref<SideMapEvent> shown) {
    isMoving = false;
    // A complete or ended event leaves this null, which MovePin and Turn check before they act.
    event = shown->IsEventComplete() || shown->IsEventEnded() ? nullptr : shown;
    Object().SetActive(bool(event));
    if (!event) return;
    pin->SetParent(Object());  // its page goes
    groups.clear();
    // One page is built first just to learn how many nodes it holds. The page count is then
    // rounded up: 12 levels at 5 a page need (12 + 4) / 5 = 3 pages.
    const int pageSize = pages->Setup(pageTemplate, 1).front()->Get<SideMapLevelNodeGroup>()->Size();
    for (const auto& page : pages->Setup(pageTemplate, (event->LevelCount() + pageSize - 1) / pageSize))
        groups.push_back(page->Get<SideMapLevelNodeGroup>());
    const int stoodOn = event->Saved().LastLevelIndicated;
    // A negative saved value falls back to the current level. If 3 was saved and 4 is current, the
    // pin waits on 3 until MovePin takes it to 4.
    const int level = std::clamp(stoodOn < 0 ? event->CurrentLevelIndex() : stoodOn, 0, event->LevelCount() - 1);
    ShowLevels(level);
    PlacePin(level);
    pages->GoTo(IsFirstVisit() ? int(groups.size()) - 1 : PageOf(level));
    UpdateArrows();
}

SideMapLevelNode& SideMapProgressBar::NodeOf(int level) const {
    return groups.at(std::size_t(PageOf(level)))->Node(level % groups.front()->Size());
}

void SideMapProgressBar::ShowLevels(int reached) {
    for (int i = 0; i < int(groups.size()); ++i)
        groups[std::size_t(i)]->Setup(*event, i * groups.front()->Size(), reached);
}

void SideMapProgressBar::PlacePin(int level) {
    pin->SetParent(NodeOf(level).PlaceOfPin());
    pin->x = pin->y = 0;
    event->Saved().LastLevelIndicated = level;
}

// From the last level to the first, so that the player sees what lies ahead.
Routine SideMapProgressBar::ShowWholePath() {
    isMoving = true;
    co_await Seconds(firstEntryScrollDelay);
    co_await pages->EaseTo(0, firstEntryScrollDuration);
    isMoving = false;
    UpdateArrows();
}

Routine SideMapProgressBar::MovePin() {
    if (!event) co_return;
    if (IsFirstVisit()) co_await ShowWholePath();
    // With 10 levels, a `reached` of 10 leaves `to` at 9: the last node is drawn as done while the
    // pin stays on the path.
    const int from = std::max(event->Saved().LastLevelIndicated, 0), reached = event->CurrentLevelIndex(),
              to = std::min(reached, event->LevelCount() - 1);
    ShowLevels(reached);
    if (from == to) co_return;
    isMoving = true;
    NodeOf(from).PlayCompletion();
    Engine::Current().sounds.Play("ui/sideMap_jump");
    pinAnimator->Play("Jump");
    // Not awaited, so the page turns while the pin jumps.
    if (PageOf(from) != PageOf(to)) (void)pages->EaseTo(PageOf(to));
    // With its place kept, the pin's x and y become its offset from the new node, which the steps
    // below shrink to 0: from 200, t = 0.5 gives 100.
    pin->SetParent(NodeOf(to).PlaceOfPin(), /*keepsPlace=*/true);
    // Saved before the animation, so a jump that is cut short is not played again.
    event->Saved().LastLevelIndicated = to;
    co_await CoroutineUtils::SmoothStepOver(0.6f, [this, start = Vec2(pin->x, pin->y)](float t) {
        pin->x = start.x * (1 - t);
        pin->y = start.y * (1 - t);
    });
    isMoving = false;
    UpdateArrows();
}

bool SideMapProgressBar::HideRewards() {
    bool wasAnyOpen = false;
    for (const auto& node : Object().GetAll<SideMapLevelNode>())
        if (node->IsRewardShowing()) node->HideRewards(), wasAnyOpen = true;
    return wasAnyOpen;
}

void SideMapProgressBar::Turn(int direction) {
    if (!isMoving && event) (void)pages->EaseTo(pages->CurrentPage() + direction);
    UpdateArrows();
}

void SideMapProgressBar::UpdateArrows() {
    // With three pages, page 0 has no left arrow and page 2 no right one.
    leftArrow->SetActive(pages->CurrentPage() > 0);
    rightArrow->SetActive(pages->CurrentPage() + 1 < int(groups.size()));
}

void SideMapProgressBar::Describe(Fields& fields) {
    fields("pages", pages).Required();
    fields("pageTemplate", pageTemplate).Required();
    fields("pin", pin).Required();
    fields("pinAnimator", pinAnimator).Required();
    fields("leftArrow", leftArrow).Required();
    fields("rightArrow", rightArrow).Required();
    fields("firstEntryScrollDelay", firstEntryScrollDelay);
    fields("firstEntryScrollDuration", firstEntryScrollDuration);
    fields.Operation("OnLeftArrowPressed", &SideMapProgressBar::OnLeftArrowPressed).Required();
    fields.Operation("OnRightArrowPressed", &SideMapProgressBar::OnRightArrowPressed).Required();
}

/*
 * Switches a list between its rows and a card with a loading, empty or failed notice. All changes
 * go through Show, which also rewinds the scrolling and starts the fade that LateUpdate carries
 * on.
 */
#include "ListView.h"

#include "engine/Layout.h"

void ListView::Created() {
    retryButton->click.Add(this, &ListView::OnRetryPressed);
    // A state chosen before creation is kept.
    if (state) return;
    Show(LaidOut(*rows).empty() ? State::Loading : State::Rows);
}

void ListView::ShowRows() { Show(LaidOut(*rows).empty() ? State::Empty : State::Rows); }

void ListView::Show(State next) {
    // Repeating the current state changes nothing, so refreshed rows neither jump to the top nor
    // fade again.
    if (std::exchange(state, next) == next) return;
    scroll->Object().SetActive(next == State::Rows);
    card->SetActive(next != State::Rows);
    loading->SetActive(next == State::Loading);
    empty->SetActive(next == State::Empty);
    failed->SetActive(next == State::Failed);
    if (next != State::Rows) return;
    scroll->StopMovement();
    scroll->SetOffset({});
    fadeTime = 0;
}

void ListView::OnRetryPressed() {
    // Comes first, so a listener that answers at once is not overwritten by the loading state.
    ShowLoading();
    retry.Raise();
}

void ListView::Clear() {
    // Loops over a copy, because destroying a row may change the list of children.
    for (SceneObject* row : std::vector(rows->Children())) row->Destroy();
}

void ListView::LateUpdate(float seconds) {
    if (fadeTime) FadeRowsIn(seconds);
}

void ListView::FadeRowsIn(float seconds) {
    constexpr float delay = 0.04f, duration = 0.15f;
    constexpr int staggered = 8;  // the rest are out of sight, and come with the last of these
    float time = *fadeTime += seconds;
    int index = 0;
    for (SceneObject* row : LaidOut(*rows))
        row->alpha = std::clamp((time - delay * float(std::min(index++, staggered))) / duration, 0.0f, 1.0f);
    // Row 3 fades from 0.12 to 0.27 seconds; row 8 and later ones end at 0.47, when the timer
    // stops.
    if (time > delay * staggered + duration) fadeTime.reset();
}

void ListView::Arrange() {
    // A notice shrinks to fit a short or narrow list.
    Vec2 room = card->Size() - Vec2{48, 64};
    for (const Ref<SceneObject>& notice : {empty, failed})
        if (Vec2 size = notice->Size(); size.y > 0)
            notice->scale = std::clamp(std::min(room.x / size.x, room.y / size.y), 0.1f, 1.0f);
}

void ListView::Describe(Fields& fields) {
    fields("retry", retry);
    fields("listScroll", scroll).Required();
    fields("listRows", rows).Required();
    fields("listCard", card).Required();
    fields("listLoading", loading).Required();
    fields("listEmpty", empty).Required();
    fields("listFailed", failed).Required();
    fields("listRetry", retryButton).Required();
}

/*
 * Keeps a page's focus, its leaving sound and the area between the bars. Focused passes on real
 * changes only, so a repeated state neither plays the sound nor raises the event.
 */
#include "Tab.h"

#include "engine/Engine.h"
#include "game/menu/HomeServices.h"

void Tab::Focused(FocusState state) {
    if (state == focus) return;
    // In that state the first-time script pans through the kitchen, with sounds of its own.
    if (state == FocusState::eNoFocus && HomeServices::Current().RefreshFTUEState() != FTUEState::eSeenProfilePopup)
        Engine::Current().sounds.Play(audioToPlayOnFocus);
    // Stored before the event is raised, so that handlers who ask IsFocused get the new state.
    focus = state;
    OnFocusChanged.Raise(this);
}

void Tab::Resize(const Rect& betweenBars) {
    if (!safeArea) return;
    safeArea->anchor = {{0, 0}, {0, 0}};
    safeArea->x = betweenBars.Center().x;
    safeArea->y = betweenBars.Center().y;
    safeArea->Resize(betweenBars.Size());
}

void Tab::Describe(Fields& fields) {
    fields("TabBarIconSprite", TabBarIconSprite);
    fields("tabBarCaption", tabBarCaption);
    fields("audioToPlayOnFocus", audioToPlayOnFocus);
    fields("safeArea", safeArea);
}

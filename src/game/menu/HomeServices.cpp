/*
 * Answers for the home screen's optional features through the slots of HomeServices, so that an
 * empty slot gives a plain answer. Current() is the exception: it dereferences the menu's `home`
 * slot, which must be filled first.
 */
#include "HomeServices.h"

#include "IHomeScreenContext.h"
#include "MenuServices.h"
#include "game/menu/pages/IMenuPager.h"

HomeServices& HomeServices::Current() { return *MenuServices::Current().home; }

FTUEState HomeServices::RefreshFTUEState() const {
    return firstTimeUser ? firstTimeUser->RefreshFTUEState() : FTUEState::eFTUEFinished;
}

void HomeServices::Tell(void (IHomeListener::*happened)()) const {
    // The size is read again on each turn, so a listener added meanwhile is told in the same
    // round.
    for (std::size_t i = 0; i < listeners.size(); ++i)  // a listener may add another
        if (Ref<IHomeListener> listener = listeners[i])
            Guard("a listener to the home screen", [&] { (listener.Get()->*happened)(); });
}

bool HomeServices::IsLeagueShowing() const {
    auto state = League();
    return state && state->isActive && state->isVisible;
}

bool HomeServices::TakesPresses() const { return screen && screen->Pager().TakesPresses(); }

void HomeServices::PlayOnceReady() {
    if (const Ref<IHomeScreenContext> home = Current().screen) home->PlayOnceReady();
}

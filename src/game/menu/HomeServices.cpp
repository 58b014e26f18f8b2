#include "HomeServices.h"

#include "MenuServices.h"

HomeServices& HomeServices::Current() { return *MenuServices::Current().home; }

FTUEState HomeServices::RefreshFTUEState() const {
    return firstTimeUser ? firstTimeUser->RefreshFTUEState() : FTUEState::eFTUEFinished;
}

void HomeServices::Tell(void (IHomeListener::*happened)()) const {
    for (std::size_t i = 0; i < listeners.size(); ++i)  // a listener may add another
        if (Ref<IHomeListener> listener = listeners[i])
            Guard("a listener to the home screen", [&] { (listener.Get()->*happened)(); });
}

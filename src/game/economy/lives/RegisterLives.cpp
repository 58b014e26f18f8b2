#include "RegisterLives.h"

#include "LivesInboxPopup.h"
#include "LivesPopup.h"
#include "OutOfLivesController.h"

void RegisterLives(Types& types) {
    types.Add<InboxItem>("Vantrel.Economy.InboxItem");
    types.Add<LivesInboxPopup>("Vantrel.Economy.LivesInboxPopup");
    types.Add<LivesPopup>("Vantrel.Economy.LivesPopup");
    types.Add<OutOfLivesController>("Vantrel.Economy.OutOfLivesController");
}

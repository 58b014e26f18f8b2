#pragma once
// Offers and reminders that open by themselves at home: one on the way from a level to the next, and none after a lost
// one.  What may not open now is told on a later visit.
namespace OffersAtHome {
bool IsWelcome();     // the player has not just lost
bool MayInterrupt();  // and on this visit nothing else has been offered
void OnOpened();
}

#pragma once

enum class AfterWipe { Quit, Restart };

// Moves the player through the game, for testers, the server's commands and automated tests.  Each leaves what he would
// have collected on the way.  While a level is played nothing happens but a warning.
namespace TestUtils {
bool SetLevelNumber(int level);  // as if he had won all before it.  False: there is no such level, or one is played
void GiveStars(int stars);       // so that the dish of the recipe challenge has that many, or all that it needs
void FullReset(int level, int stars);  // to the beginning of the first hour
void ForgetPayments();                 // so that what lies ahead again is paid again
void SkipIntro();                      // to level 3, into a kitchen that can be furnished
void FullSkip();                       // past the first hour, to level 23, with a full dish
void BeginEndOfContentEvent();         // as if he had just won the last level
void LeaveEndOfContentEvent();         // while he is in it, it chooses his levels, and his own one stays as it is
void ResetAllTutorials();              // but for those of the levels that he has won
void ReturnHome();                     // where all of this shows; the debug menu closes

// Ends the game, and forgets all that it has stored on this device: the next start is a new player's.
void ResetSaveData(AfterWipe next);
}

#pragma once

class DebugRows;
class MatchGameSceneController;

namespace LevelCheats {
Ref<MatchGameSceneController> PlayedLevel();  // empty outside a level, where these three do nothing
void Win(int stars = 0);                      // 0: as many as the score is worth
void Lose();
void Restart();          // counts neither as a win nor as a loss
void JumpTo(int level);  // as if the player had won all before it; his kitchen follows, unless a switch forbids that

void GiveStars(int stars);  // so that the dish of the recipe challenge has that many, or all that it needs
void FullSkip();            // past the first hour, to level 23, with a full dish

// Every file of the level folder.  The chosen one is loaded as the level to play.  At home its popup opens, after
// `makeWay` has been called; the player's own level comes back when that popup is closed or the level ends.
void AddLevelList(DebugRows& rows, std::function<void()> makeWay);
}

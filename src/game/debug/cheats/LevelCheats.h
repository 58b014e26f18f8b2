#pragma once

class DebugRows;
class MatchGameSceneController;

namespace LevelCheats {
Ref<MatchGameSceneController> PlayedLevel();  // empty outside a level, where these three do nothing
void Win(int stars = 0);                      // 0: as many as the score is worth
void Lose();
void Restart();                  // counts neither as a win nor as a loss
void AddItemsToLose(int count);  // to those of which the player is warned before he gives the level up

// Every file of the level folder.  The chosen one is loaded as the level to play.  At home its popup opens, after
// `makeWay` has been called; the player's own level comes back when that popup is closed or the level ends.
void AddLevelList(DebugRows& rows, std::function<void()> makeWay);
}

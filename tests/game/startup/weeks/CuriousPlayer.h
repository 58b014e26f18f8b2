#pragma once
#include "game/Bot.h"

#include <random>

// Plays the whole game by touching what is on the screen, as somebody does who cannot read: follows the hand of a
// tutorial, makes good moves on the board, and otherwise touches what was touched least.  The longer that goes on, the
// more tempting are Play and the way back to it.  He loses as many levels as people do, and then often plays on.
class CuriousPlayer {
public:
    CuriousPlayer(Bot& bot, unsigned seed) : bot(bot), random(seed) {}

    void Go();                                                             // one touch, and the moment after it
    const std::map<std::string, int>& Touched() const { return touched; }  // "ShopPopup closeButton", and how often
    int LevelsBegun() const { return levelsBegun; }
    const std::vector<std::string>& Diary() const { return diary; }  // what was touched when, a line each
    static std::string NameOfFront();                                // the popup in front, or the scene

private:
    struct Choice {
        Ref<SceneObject> object;
        std::string name;
        double appeal;
    };
    std::vector<Choice> Choices();
    void Take(const Choice& choice);
    bool IsWinning();
    void PlayOn();  // the level
    void TouchAt(Vec2 place, const std::string& what);
    bool Chance(double part) { return std::uniform_real_distribution(0.0, 1.0)(random) < part; }
    float Between(float from, float to) { return std::uniform_real_distribution(from, to)(random); }

    Bot& bot;
    std::mt19937 random;
    std::map<std::string, int> touched;
    std::vector<std::string> diary;
    int levelsBegun = 0, touchesSinceLevel = 0, movesUntilEnd = -1;  // -1: no level has begun
};

#pragma once
#include "base/Base.h"

// Knows whether the player has a quiet moment: the one question before the game says something by itself.  A popup,
// rewards that fly, a curtain and a change of scene count by themselves.  Whatever else keeps him busy takes a token,
// and holds it until it is over:
//
//     const auto busy = HomeServices::Current().attention.Take("a dish that is served");  // until the routine ends
class PlayerAttention {
public:
    using Token = std::shared_ptr<const std::string>;
    [[nodiscard]] Token Take(std::string what);
    void TakeWhile(bool isBusy, Token& token, const char* what);  // for what is looked at in each frame

    bool IsFree(const Token& own = nullptr) const;  // whoever holds a token himself does not wait for it

    // What waits for a quiet moment and must come before the features' news holds this meanwhile.
    [[nodiscard]] Token Await();
    bool IsAwaited() const { return !awaiting.expired(); }

    std::string Holders() const;  // "a popup, a lesson", for a log

private:
    std::vector<std::weak_ptr<const std::string>> tokens;
    std::weak_ptr<const std::string> awaiting;
};

#pragma once
#include "PiggyBankData.h"

// The pictures that came with a piggy bank.  While it wears them they stand for the built-in ones on all screens.
class PiggyBankSkin {
public:
    // From the folder of its download, or an empty one.  Nothing happens if it wears them already.
    void Wear(const PiggyBankData& bank, int tier, const std::string& folder);
    void TakeOff();

private:
    void AddFolder(const std::string& name);
    void AddFile(const std::string& picture, const std::string& name);
    std::string worn, contentPath;
};

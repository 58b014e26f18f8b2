#pragma once
#include "ContentAbstractionSystem.h"

#include <typeindex>

// Keeps what a screen or popup shows from packs.  It is a member of that screen, and with it goes all that it has
// loaded.
class CASK {
public:
    explicit CASK(ContentAbstractionSystem& CAS) : CAS(CAS) {}

    // Null when no pack provides it: it may still be downloading.
    template<class T> std::shared_ptr<const T> LoadAsset(const std::string& virtualPath) {
        std::shared_ptr<const void>& asset = assets[{typeid(T), virtualPath}];
        if (!asset) asset = CAS.LoadAsset<T>(virtualPath);
        return std::static_pointer_cast<const T>(asset);
    }
    void ReleaseAssets() { assets.clear(); }

private:
    ContentAbstractionSystem& CAS;
    std::map<std::pair<std::type_index, std::string>, std::shared_ptr<const void>> assets;
};

#pragma once
#include "DeepLinkData.h"

// Opens the feature to which a link leads, or says why it can't.
class IDeeplinkHandler : public Tracked {
public:
    // False: it is not done, and asks to be called again in the next frame.  Inside a level it can only ask for
    // patience; it is called again at home.
    virtual bool Handle(const DeepLinkData& link, bool insideLevel) = 0;
};

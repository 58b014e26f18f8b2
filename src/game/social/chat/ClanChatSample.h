#pragma once
#include "ChatEntry.h"
#include "engine/Scene.h"

// The chat's page with made-up members: `./play --show ClanChatSample`.
class ClanChatSample : public Component {
public:
    static std::vector<ChatEntry> MakeLog(int count);  // the sample's lines, again and again
    void Started() override;
};

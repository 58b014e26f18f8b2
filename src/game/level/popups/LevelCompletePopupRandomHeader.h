#pragma once
#include "engine/Scene.h"

class Label;

// Praises the player in one of several ways, in words and by a sound.
class LevelCompletePopupRandomHeader : public Component {
public:
    void Started() override;
    void Describe(Fields& fields) override;

private:
    struct Header {
        std::string masterTextKey, audioKey;
        void Describe(Fields& fields);
    };
    std::vector<Header> headers;
    std::string defaultKey;  // where there are none
    Ref<Label> text;
};

#pragma once
#include "engine/Template.h"

// Puts Zorbel in its place, in the version that suits the device.
class ZorbelLoader : public Component {
public:
    void Created() override;
    void Describe(Fields& fields) override {
        fields("resourcePathHD", resourcePathHD).Required();
        fields("resourcePathSD", resourcePathSD).Required();
    }

private:
    Template<> resourcePathHD, resourcePathSD;
};

#pragma once
#include "engine/Widgets.h"

// Shows in which order packs of content are downloaded: the needs, the packs that they want, and the slots.
class QJDownloadDebug : public Component {
public:
    static constexpr auto path = "Prefabs/Debug/QJDownloadDebug";
    void Update(float) override;
    void Describe(Fields& fields) override { fields("lists", lists).Required(); }

private:
    Ref<Label> lists;
};

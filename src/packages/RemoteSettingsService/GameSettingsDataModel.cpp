/*
 * Creates settings models with their defaults and fills them from JSON blocks. Errors leave Read
 * as exceptions, and its callers decide what a bad block costs.
 */
#include "GameSettingsDataModel.h"

void GameSettingsDataModel::Header::Describe(Fields& fields) {
    fields("TypeAndVersion", TypeAndVersion);
    fields("Priority", Priority);
    fields("DataSource", DataSource);
}

SettingsModelType::Model SettingsModelType::Defaults(const GameSettingsDataModel* before) const {
    Model model = create(before);
    if (stamp != SettingsStamp::None) model->header = StampedHeader();
    return model;
}

namespace {
struct WholeBlock {
    GameSettingsDataModel& model;
    void Describe(Fields& fields) {
        model.header.Describe(fields);
        model.Describe(fields);
    }
};
}

SettingsModelType::Model SettingsModelType::Read(const Json& block,
                                                 std::function<void(const std::string&)> onUnknownMember) const {
    if (!block.is_object()) throw DataError("expected an object");
    // Made without a predecessor, so nothing is carried over from a stored model here.
    Model model = Defaults();
    WholeBlock whole{*model};
    FromJson(block, whole, {.anyCase = true, .unknown = std::move(onUnknownMember)});
    model->OnPostDeserialisation();
    return model;
}

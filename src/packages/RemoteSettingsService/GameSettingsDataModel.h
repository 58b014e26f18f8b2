#pragma once
#include "base/Base.h"

ENUM(SettingsSource, None, Embedded, Remote);

// Whether a model counts as valid without a block: a stamp is the header "my own key, priority 0, embedded".
enum class SettingsStamp {
    None,
    OnReset,        // so only a block with a priority above 0 replaces its defaults
    AlsoWhenStored  // and then any later block above 0 replaces that block, however high its own priority was
};

// Base of every settings model.  A model is a plain value: its defaults stand in its members, and it is copied as one.
//
//     struct UISettingsModel : GameSettingsDataModel {
//         static constexpr auto key = "qj.ui-settings-model.v1";
//         bool coinBalanceHighlightActive = false;
//         void Describe(Fields& fields) override { fields("coinBalanceHighlightActive", coinBalanceHighlightActive); }
//     };
//
// Where a model differs, it says so: its own `stamp`, OnPostDeserialisation, Check, or a method
// `void KeepAcrossReset(const UISettingsModel& before)` that takes over the members which a reset leaves alone.
struct GameSettingsDataModel : Described {
    static constexpr auto invalidTypeAndVersion = "INVALID_VALUE";
    static constexpr SettingsStamp stamp = SettingsStamp::None;

    struct Header {
        std::string TypeAndVersion = invalidTypeAndVersion;  // the key that its block claimed
        float Priority = -1;                                 // of two blocks the higher one wins
        SettingsSource DataSource = SettingsSource::None;
        void Describe(Fields& fields);
    } header;

    virtual void OnPostDeserialisation() {}                        // after a block was read; throwing refuses the block
    virtual std::vector<std::string> Check() const { return {}; }  // what the game copes with, but content may not ship
};

// A model class as the service knows it: one row of the table of models.
struct SettingsModelType {
    using Model = std::unique_ptr<GameSettingsDataModel>;

    template<class T> static SettingsModelType Of(std::string className) {
        return {std::move(className), T::key, T::stamp,
                [](const GameSettingsDataModel* before) -> Model {
                    auto model = std::make_unique<T>();
                    if constexpr (requires { model->KeepAcrossReset(*model); })
                        if (before) model->KeepAcrossReset(static_cast<const T&>(*before));
                    return model;
                },
                [](const GameSettingsDataModel& model) -> Model {
                    return std::make_unique<T>(static_cast<const T&>(model));
                }};
    }

    Model Defaults(const GameSettingsDataModel* before = nullptr) const;
    // Takes member names in any letter case.  Throws for a block that can't be used.
    Model Read(const Json& block, std::function<void(const std::string& path)> onUnknownMember = nullptr) const;
    GameSettingsDataModel::Header StampedHeader() const { return {key, 0, SettingsSource::Embedded}; }

    std::string className;  // by which the shipped file names its block: "Vantrel.UISettingsModel"
    std::string key;        // by which the server does
    SettingsStamp stamp;
    Model (*create)(const GameSettingsDataModel* before);
    Model (*clone)(const GameSettingsDataModel& model);
};

// A model that was read from a block, on its way into the store.
struct SettingsBlock {
    const SettingsModelType* type;
    std::shared_ptr<const GameSettingsDataModel> model;
};

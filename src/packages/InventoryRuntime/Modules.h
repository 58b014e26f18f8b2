#pragma once
// The rules that an item's definition may carry.

ENUM(ModuleType, Undefined, Min, Max, ComponentView, Accumulation);

// A rule that allows everything.  Quantities are summed in 64 bits, so that no sum overflows before it is checked.
struct BaseModule {
    virtual ~BaseModule() = default;
    virtual ModuleType Type() const = 0;
    virtual void Describe(Fields& fields) = 0;

    // Why a quantity may not change so; nothing if it may.
    virtual std::optional<std::string> ValidateChange(std::int64_t /*current*/, std::int64_t /*change*/) const {
        return std::nullopt;
    }
    virtual int EnsureQuantityConstraints(int quantity) const { return quantity; }  // the nearest allowed one

    Json Write() const;
    static std::shared_ptr<const BaseModule> Read(const Json& json);  // throws DataError
};

struct MinValueModule : BaseModule {
    explicit MinValueModule(int value = std::numeric_limits<int>::min()) : Value(value) {}
    int Value;

    ModuleType Type() const override { return ModuleType::Min; }
    void Describe(Fields& fields) override { fields("Value", Value); }
    std::optional<std::string> ValidateChange(std::int64_t current, std::int64_t change) const override;
    int EnsureQuantityConstraints(int quantity) const override { return std::max(quantity, Value); }
};

struct MaxValueModule : BaseModule {
    explicit MaxValueModule(int value = std::numeric_limits<int>::max()) : Value(value) {}
    int Value;

    ModuleType Type() const override { return ModuleType::Max; }
    void Describe(Fields& fields) override { fields("Value", Value); }
    std::optional<std::string> ValidateChange(std::int64_t current, std::int64_t change) const override;
    int EnsureQuantityConstraints(int quantity) const override { return std::min(quantity, Value); }
};

// Data for views, to which the inventory gives no meaning.
struct ComponentViewModule : BaseModule {
    explicit ComponentViewModule(Json value = nullptr) : Value(std::move(value)) {}
    Json Value;

    ModuleType Type() const override { return ModuleType::ComponentView; }
    void Describe(Fields& fields) override { fields("Value", Value); }
};

// Makes an item grow by one every `Rate` minutes of the device's clock, up to its maximum.
struct AccumulationModule : BaseModule {
    explicit AccumulationModule(int rate = 0) : Rate(rate) {}
    int Rate;

    ModuleType Type() const override { return ModuleType::Accumulation; }
    void Describe(Fields& fields) override { fields("Rate", Rate); }
    std::chrono::seconds Period() const { return std::chrono::minutes(Rate); }
};

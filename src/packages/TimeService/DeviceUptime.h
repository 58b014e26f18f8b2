#pragma once
// How long the device has been on.  Unlike its clock, no player can change that.
class IDeviceUptimeProvider {
public:
    virtual ~IDeviceUptimeProvider() = default;
    virtual std::int64_t GetUptimeInSeconds() const = 0;  // goes on while the device sleeps; from any thread
    virtual std::string GetBootId() const = 0;            // another one after each start of the device; may be empty
};

class DeviceUptimeProvider : public IDeviceUptimeProvider {
public:
    std::int64_t GetUptimeInSeconds() const override;
    std::string GetBootId() const override;
};

/*
 * Scales a number of bytes by steps of 1024 to a unit between two bounds, and writes it as text.
 */
#include "DataQuantity.h"

DataQuantity::DataQuantity(std::int64_t bytes, DataQuantityUnit smallest, DataQuantityUnit largest)
    : Negative(bytes < 0) {
    // Becomes a double first, since the lowest 64-bit integer has no positive counterpart.
    double amount = std::abs(double(bytes));
    // 1536 bytes become 1.5 KB, but stay 1536 bytes if the largest unit is Bytes.
    while (Unit < largest && (Unit < smallest || amount >= 1024)) {
        Unit = DataQuantityUnit(int(Unit) + 1);
        amount /= 1024;
    }
    Quantity = float(amount);
}

static std::string WithUnit(const std::string& number, DataQuantityUnit unit) {
    // In the order of DataQuantityUnit, whose value is the index.
    static constexpr const char* suffixes[] = {"bytes", "KB", "MB", "GB", "TB", "PB", "EB", "ZB", "YB"};
    return fmt::format("{} {}", number, suffixes[int(unit)]);
}

std::string DataQuantity::AsIntegerString(bool includeUnit) const {
    std::string number = fmt::format("{:.0f}", std::floor(Quantity));
    return includeUnit ? WithUnit(number, Unit) : number;
}

std::string DataQuantity::AsFloatString(bool includeUnit, const NumberFormat& numbers) const {
    if (Unit == DataQuantityUnit::Bytes) return AsIntegerString(true);
    std::string number = FormatNumber(Quantity, 2, numbers);
    return includeUnit ? WithUnit(number, Unit) : number;
}

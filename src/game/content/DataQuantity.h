#pragma once
#include "base/TextFormat.h"

ENUM(DataQuantityUnit, Bytes, Kilobytes, Megabytes, Gigabytes, Terabytes, Petabytes, Exabytes, Zettabytes, Yottabytes);

// An amount of data as players read it: "12.50 MB".  The sign is not shown.
struct DataQuantity {
    DataQuantity(std::int64_t bytes, DataQuantityUnit smallest, DataQuantityUnit largest);

    bool Negative;
    float Quantity;
    DataQuantityUnit Unit = DataQuantityUnit::Bytes;

    std::string AsIntegerString(bool includeUnit) const;  // rounded down
    // With two decimals, as the language writes them.  Bytes are whole, and always have their unit.
    std::string AsFloatString(bool includeUnit, const NumberFormat& numbers = {}) const;
};

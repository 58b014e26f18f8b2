/*
 * Picks the store page by the vendor's exact name; an unknown one is logged and gets the Google
 * Play link.
 */
#include "ApplicationSettings.h"

std::string ApplicationSettings::StoreLink(const std::string& storeVendor) const {
    if (storeVendor == "Apple") return iOSStoreLink;
    if (storeVendor == "Amazon") return AmazonStoreLink;
    if (storeVendor != "GooglePlay")
        Log(LogLevel::Error, "Unknown StoreVendor '" + storeVendor + "', can not determine StoreLink.");
    return GPStoreLink;
}

#pragma once
#include "packages/CustomerSupport/CustomerSupportService.h"
#include "packages/Datastores/DataStoreManager.h"

// What players have written to support.  There is nobody to send it to, so it stays in this file, which they can read.
struct SupportLetters : DataStoreBase {
    static constexpr auto fullName = "Vantrel.CustomerSupport.SupportLetters";
    static constexpr bool isEncrypted = false;
    static constexpr std::size_t most = 100;

    struct Letter {
        DateTime time;
        std::string text;
        SupportIdentity from;
        void Describe(Fields& fields) {
            fields("time", time);
            fields("text", text);
            fields("from", from);
        }
    };
    std::vector<Letter> Letters;
    void Describe(Fields& fields) override { fields("letters", Letters); }
};

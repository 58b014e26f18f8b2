#pragma once
#include "packages/FileManagement/FileSaver.h"

// The name and the e-mail address that the player last entered in a prize draw, for the form of the next one.  They are
// a convenience: what can't be read or written is done without.
class AutofillDataProvider : public Tracked {
public:
    struct RealWorldPrizeEventPlayerDetailsAutofillData {
        std::string PlayerName, Email;
        void Describe(Fields& fields) {
            fields("PlayerName", PlayerName);
            fields("Email", Email);
        }
    };
    explicit AutofillDataProvider(std::string persistentFolder);

    RealWorldPrizeEventPlayerDetailsAutofillData RealWorldPrizeData;
    void SaveChangesToDisc();

private:
    const UnencryptedFileSystem files;
    FileSaver saver;
};

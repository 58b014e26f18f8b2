#pragma once

inline constexpr auto ProductName = "Brevlin";

std::string EscapeForWeb(std::string_view text);  // percent-encodes all but letters, digits and "-._~"

// Opens a new message in the device's mail program.  The tester fills in the recipient.
void OpenDebugReportMail(std::string_view subject, std::string_view body);

// For an address that nobody has opened: the text of such a message is saved as a file, whose path this returns.  Any
// other address is returned as it is.
std::string SaveUnsentReport(const std::string& address);

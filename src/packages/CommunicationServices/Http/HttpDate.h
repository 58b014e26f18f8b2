#pragma once

std::optional<DateTime> ParseHttpDate(const std::string& text);  // "Wed, 21 Oct 2015 07:28:00 GMT", or ISO 8601

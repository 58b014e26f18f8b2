#pragma once
#include "HttpResponse.h"

// What the body is: "text/html", in small letters and without parameters such as its charset; empty when nobody says.
std::string MediaTypeOf(const HttpResponse& response);

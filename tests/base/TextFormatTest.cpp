#include "base/TextFormat.h"

#include <gtest/gtest.h>

TEST(TextFormat, FillsPlacesOrSaysWhatIsWrong) {
    NumberFormat german = {".", ","};
    struct {
        const char* text;
        TextParameters parameters;
        const char* expected;
    } cases[] = {
        {"{1} of {0}, {1}", {12, "five"}, "five of 12, five"},
        {"{0}:{1:00}:{2:00}", {1, 5, 123}, "1:05:123"},
        {"{0:00} {1:00} {2:00}", {-5, "a {0}", 2.5}, "-05 a {0} 03"},
        {"{0:N0} {1:N0} {2:N0} {3:N2}", {1234567, 999, -1000, 1234.5}, "1.234.567 999 -1.000 1.234,50"},
        {"{0} {1}", {1234567, 0.5}, "1234567 0,5"},
        {"{{0}} {{{0}}}", {1}, "{0} {1}"},
        {"costs {0}", {"$1.99 $&"}, "costs $1.99 $&"},
        {"{0:0.0} {1:00.00} {2:0.} {3:0.0}", {1234.56, -1.5, 2.5, -0.04}, "1234,6 -01,50 3 0,0"},
        {"{0:D2} {1:D2} {2:D}", {7, -7, 9007199254740993}, "07 -07 9007199254740993"},
        {"{0:F1} {1:F0} {1:F} {2:P0} {2:P2}", {1234.25, 3, 0.256}, "1234,3 3 3,00 26% 25,60%"},
        {"{0,3}|{0,-3}|{1,2}|{2,4}|{0,5:F1}", {7, 1234, "äö"}, "  7|7  |1234|  äö|  7,0"},
        {"", {1}, ""},
        {"{0:D2}", {1.5}, "!there is no number format \"D2\""},
        {"{0,999999999}", {1}, "!\"999999999\" is no width"},
        {"{0,}", {1}, "!\"\" is no width"},
        {"{0} {2}", {1, 2}, "!there is no value for {2}"},
        {"{time}", {1}, "!{time} is no number of a value"},
        {"{-1}", {1}, "!{-1} is no number of a value"},
        {"{99999999999}", {1}, "!{99999999999} is no number of a value"},
        {"{0:dd}", {1}, "!there is no number format \"dd\""},
        {"{0", {1}, "!there is a single brace"},
        {"0}", {1}, "!there is a single brace"},
    };
    for (auto& [text, parameters, expected] : cases) {
        auto result = FormatText(text, parameters, german);
        EXPECT_EQ(result ? *result : "!" + result.error(), expected) << text;
    }
}

/*
 * Takes promo codes through a launched game and the local server: first before the login, then
 * through a table of codes that are each looked up once and claimed twice. The order matters,
 * because a claim changes what the server says of that code next. The end checks which codes are
 * refused without a request, and what becomes of answers that say nothing useful.
 */
#include "DevicesTest.h"

using PromoCodes = DevicesTest;

TEST_F(PromoCodes, AreLookedUpAndClaimedOnce) {
    using enum PromoCodeStatus;
    Device phone;
    Launch(phone);
    PromoCodeService& codes = phone.game->PromoCodeService;
    EXPECT_EQ(Await(codes.ClaimPromoCode("WELCOME")), ServerNotReachable);
    LogIn(phone);

    struct Case {
        std::string code;
        // What the first claim returns, and what a second one does.
        PromoCodeStatus claim, afterwards;
        bool hasEnd = false, hasPayload = false;
    } cases[] = {
        {"WELCOME", Claimed, UnclaimableAlreadyClaimed, true},
        {"FOREVER", Claimed, UnclaimableAlreadyClaimed},
        {"PICNIC", Claimed, UnclaimableAlreadyClaimed, false, true},
        {"LAST_SUMMER", UnclaimableExpired, UnclaimableExpired, true},
        {"SOLD_OUT", UnclaimableNoRemainingUses, UnclaimableNoRemainingUses},
        {std::string(36, 'x'), InvalidPromoCode, InvalidPromoCode},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.code);
        const PromoCodeData data = Await(codes.GetPromoCodeDetails(each.code));
        // Looking a code up does not use it: one that can be claimed shows as Claimable, and any
        // other already shows the status that a claim would return.
        EXPECT_EQ(data.Status, each.claim == Claimed ? Claimable : each.claim);
        EXPECT_EQ(data.Timing && !data.Timing->IsUnending(), each.hasEnd);
        EXPECT_EQ(data.Payload.is_object(), each.hasPayload);
        EXPECT_EQ(Await(codes.ClaimPromoCode(each.code)), each.claim);
        EXPECT_EQ(Await(codes.ClaimPromoCode(each.code)), each.afterwards);
    }

    server->TakeCalls();
    // The last code has 37 characters, one more than the row of x above. All of these must be
    // refused on the device, as the empty list of calls shows.
    for (std::string code : {"", "a-b", "../time", "café", "x234567890123456789012345678901234567"})
        EXPECT_EQ(Await(codes.GetPromoCodeDetails(code)).Status, InvalidPromoCode) << code;
    EXPECT_TRUE(server->TakeCalls().empty());
    // Neither status comes with a body that explains it, so even a 200 must not pass for a
    // successful claim.
    for (int status : {200, 422}) {
        server->Add({.status = status});
        EXPECT_EQ(Await(codes.ClaimPromoCode("WELCOME")), Undefined) << status;
    }
}

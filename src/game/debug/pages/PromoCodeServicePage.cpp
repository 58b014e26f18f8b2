/*
 * Sends a typed promo code to the game server and shows the answer with the time it took. Each
 * button reads the field when it is pressed and hands the task of a static coroutine to Show. Show
 * awaits the text and writes output, which the live label reads. The buttons are added only once
 * client is set.
 */
#include "base/SteadyTime.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"
#include "packages/gamemanager/GameManagerService.h"

// Looks up and claims a typed promo code, and tells the server's answer.
class PromoCodeServicePage : public DebugMenuPage {
    void OnPageOpened() override {
        client = ServiceManager::Get<GameManagerService>();
        if (!client) return void(AddLabel("There is no client of the game server yet."));
        code = AddTextField("Promo code");
        AddButton("Get details", [this] { StartRoutine(Show(GetPromoCodeDetails(client, code->entry->text))); });
        AddButton("Claim", [this] { StartRoutine(Show(ClaimPromoCode(client, code->entry->text))); });
        AddLiveLabel([this] { return output; });
    }

    Routine Show(Task<std::string> answer) {
        // Counted in seconds, hence the factor below: a difference of 0.25 shows as 250 ms.
        const double began = SteadyTime();
        const std::string text = co_await answer;
        output = fmt::format("{}\nTime taken: {:.0f} ms", text, (SteadyTime() - began) * 1000);
    }

    // Static, with both arguments by value: the coroutine owns what it needs across the await and
    // does not touch the page.
    static Task<std::string> ClaimPromoCode(Ref<GameManagerService> client, std::string code) {
        const PromoCodeStatus status = co_await client->PromoCodeService.ClaimPromoCode(code);
        co_return fmt::format("Status: {}", status);
    }

    static Task<std::string> GetPromoCodeDetails(Ref<GameManagerService> client, std::string code) {
        const PromoCodeData data = co_await client->PromoCodeService.GetPromoCodeDetails(code);
        std::string start = "Start Time Unknown", end = "End Time Unknown", payload;
        // Without Timing both texts stay unknown. IsUnending is asked before End is read, as an
        // unending code need not have one.
        if (data.Timing) {
            start = data.Timing->Start.ToText();
            end = data.Timing->IsUnending() ? "Unending" : data.Timing->End->ToText();
        }
        // A payload that is no JSON object leaves the text empty. Strings are taken out by get, so
        // they show without JSON quotes.
        if (data.Payload.is_object())
            for (const auto& [key, value] : data.Payload.items())
                payload += fmt::format("{}: {}", key, value.is_string() ? value.get<std::string>() : PrintJson(value));
        co_return fmt::format("Status: {}\nTiming:\n\tStart: {}\n\tEnd: {}\nPayload: {}", data.Status, start, end,
                              payload);
    }

    Ref<GameManagerService> client;
    Ref<DebugTextField> code;
    std::string output;
};
DEBUG_PAGE(PromoCodeServicePage);

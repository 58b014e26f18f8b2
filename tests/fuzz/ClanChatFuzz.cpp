// What a chat's server and other players send: messages, notices, gifts.
#include "packages/ChatService/ChatMessage.h"
#include "packages/GiftService/GiftService.h"

// Takes the input first as a chat frame, wrapping each message and asking for its body and time,
// then as the JSON of a gift assignment. Both share one try, so a frame refused with a DataError
// ends the run before the gift.
extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size) {
    SetLogSink([](LogLevel, const std::string&) {});
    const std::string text(data, size);
    try {
        for (const GMChatMessage& received : ChatFrame::Read(text).messages) {
            ChatMessage message(received);
            message.ChangeStatus(message.MessageType);
            (void)message.Body("profile");
            (void)DateTime::FromEpochMilliseconds(message.TimeSent).ToText();
        }
        (void)GiftService::Unwrapped(GiftAssignmentDataModel::FromAnswer(ParseJson(text)));
    } catch (const DataError&) {}
    return 0;
}

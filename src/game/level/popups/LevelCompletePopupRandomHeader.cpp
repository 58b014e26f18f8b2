/*
 * Picks one header at random when the component starts, shows its text and plays its sound; with
 * an empty list it shows the default text and leaves all sound alone.
 */
#include "LevelCompletePopupRandomHeader.h"

#include "base/RandomNumberProvider.h"
#include "engine/Engine.h"
#include "engine/Widgets.h"
#include "game/level/LevelServices.h"

void LevelCompletePopupRandomHeader::Started() {
    if (headers.empty()) return text->LocaliseWithKey(defaultKey);
    const Header& header = headers[std::size_t(RandomNumberProvider().Next(int(headers.size())))];
    text->LocaliseWithKey(header.masterTextKey);
    // Stopped before the header's own sound begins, so the two don't overlap; it is stopped even
    // when audioKey is empty.
    if (auto zorbel = LevelServices::Current().matchGame.InGameZorbelAnimationController) zorbel->StopVoice();
    if (!header.audioKey.empty()) Engine::Current().sounds.Play(header.audioKey);
}

void LevelCompletePopupRandomHeader::Header::Describe(Fields& fields) {
    fields("masterTextKey", masterTextKey);
    fields("audioKey", audioKey);
}

void LevelCompletePopupRandomHeader::Describe(Fields& fields) {
    fields("headers", headers);
    fields("default", defaultKey);
    fields("text", text).Required();
}

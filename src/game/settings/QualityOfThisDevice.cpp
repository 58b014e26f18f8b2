/*
 * Matches the facts of the device with the remote quality settings, anew at each request, and
 * passes on the news of a refresh through its own event.
 */
#include "QualityOfThisDevice.h"

#include "engine/Engine.h"

#include <SDL.h>
#include <epoxy/gl.h>

// Called once, by the constructor: an object made before there is a GL context keeps 4096 as its
// texture size.
static DeviceFacts FactsOfThisDevice() {
    GLint maxTextureSize = 4096;  // where nothing is drawn: what every device has
    if (SDL_GL_GetCurrentContext()) glGetIntegerv(GL_MAX_TEXTURE_SIZE, &maxTextureSize);
    return {Device::Model(), Build::Data().StoreVendor, SDL_GetSystemRAM(), maxTextureSize};
}

QualityOfThisDevice::QualityOfThisDevice(GlobalRemoteSettingsProvider& settings)
    : settings(settings),
      device(FactsOfThisDevice()) {
    settings.OnRemoteSettingsUpdated.Add(this, [this] { OnRemoteSettingsUpdated.Raise(); });
}

std::optional<QualitySettings> QualityOfThisDevice::FindForThisDevice() const {
    return settings.GetDataModelCopy<QualitySettingsModel>().FindFor(device);
}

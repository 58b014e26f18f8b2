// Sound and haptics.
#include "engine/Engine.h"
#include "game/audio/AudioDispatcher.h"
#include "game/audio/HapticFeedback.h"
#include "game/audio/SonvexAudioService.h"
#include "game/framework/scenes/MusicTriggers.h"
#include "game/startup/routine/Startup.h"

// Sets up haptics and sound. The haptic service is made first and then tied to the engine's
// sounds; the audio service and the dispatcher are made together and started in a step of their
// own, which also needs the music triggers.
STARTUP_STEP(CreateHapticFeedbackService) { startup.MakeService<HapticFeedbackService>(); }

STARTUP_STEP(IntegrateHapticsService) {
    auto& haptics = startup.Get<HapticFeedbackService>();
    HapticServiceIntegrator::Integrate(haptics);
    HapticServiceIntegrator::FollowSounds(haptics, Engine::Current().sounds);
}

STARTUP_STEP(SetupAudioService) {
    // The audio service itself serves as the mute switches, and AudioServiceInitialiser fetches
    // the same object by its type.
    Project().MuteSwitches = &startup.Make<SonvexAudioService>();
    Project().AudioDispatcher = &startup.Make<AudioDispatcher>();
}

STARTUP_STEP(AudioServiceInitialiser) {
    startup.Get<SonvexAudioService>().Initialise();
    Project().AudioDispatcher->PreloadClips(LoadStrategy::NonDynamic);
    Project().MusicTriggers->TriggerAppStart();
}

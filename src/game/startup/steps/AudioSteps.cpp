// Sound and haptics.
#include "game/audio/AudioDispatcher.h"
#include "game/audio/HapticFeedback.h"
#include "game/audio/SonvexAudioService.h"
#include "game/framework/scenes/MusicTriggers.h"
#include "game/startup/routine/Startup.h"

STARTUP_STEP(CreateHapticFeedbackService) { startup.MakeService<HapticFeedbackService>(); }

// CreateHapticFeedbackService has to come first, as it makes the service fetched here.
STARTUP_STEP(IntegrateHapticsService) { HapticServiceIntegrator::Integrate(startup.Get<HapticFeedbackService>()); }

STARTUP_STEP(SetupAudioService) {
    // One object fills both slots, so the mute switches are the audio service itself.
    Project().MuteSwitches = Project().SonvexAudioService = &startup.Make<SonvexAudioService>();
    Project().AudioDispatcher = &startup.Make<AudioDispatcher>();
}

// Follows SetupAudioService, which sets the pointer. The start trigger comes after Initialise.
STARTUP_STEP(AudioServiceInitialiser) {
    Project().SonvexAudioService->Initialise();
    Project().MusicTriggers->TriggerAppStart();
}

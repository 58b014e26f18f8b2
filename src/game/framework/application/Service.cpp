/*
 * Subscribes each service, as it is constructed, to the application's pause and resume events.
 */
#include "Service.h"

#include "AppLifecycle.h"

Service::Service() {
    AppLifecycle& application = AppLifecycle::GetInstance();
    application.OnApplicationPaused.Add(this, &Service::OnApplicationDidEnterBackground);
    application.OnApplicationResumed.Add(this, &Service::OnApplicationDidEnterForeground);
}

#pragma once

class QQmlEngine;

namespace Zedoza::Game {

// Sets the engine's environment: before there is a second thread, since another one may be reading it.
void PrepareQmlEngine();

// The one engine that makes layouts; it lives as long as the application.
QQmlEngine& QmlEngine();

}

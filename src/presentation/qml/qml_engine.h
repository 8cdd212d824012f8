#pragma once

class QQmlEngine;

namespace Zedoza::Game {

// The one engine that makes layouts; it lives as long as the application.
QQmlEngine& QmlEngine();

}

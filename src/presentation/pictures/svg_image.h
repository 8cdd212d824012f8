#pragma once

#include <QImage>
#include <QString>

namespace Zedoza::Game {

// The picture at that many pixels for a unit of its drawing; null when it cannot be read.
QImage RenderSvg(const QString& file, double scale);

}

#pragma once

#include <QStringList>
#include <vector>

class QQuickItem;

namespace Zedoza::Game {

// What is wrong with the labels among these items in drawing order, a line each: "cut: Einstellungen". The
// scale is the window's pixels for a unit of the design, in which the notch is measured.
QStringList FindMisfits(const std::vector<QQuickItem*>& items, double scale, int notch);

}

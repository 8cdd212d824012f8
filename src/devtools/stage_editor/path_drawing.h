#pragma once

#include <vector>

#include "devtools/stage_editor/stage_data.h"

class QColor;
class QPainter;

namespace Zedoza::Game {

// The path's points, with nineteen more along each arc. An arc that is wider than high stays straight.
std::vector<Vector2> GetPathLinePoints(const std::vector<PathPoint>& path);

// A band through points.
struct UILine {
    float thickness = 1;
    int lineRoundness = 0;  // above 0 its ends are round
    bool cubicSpline = false;
    int cubicSplinePoints = 0;
    std::vector<Vector2> linePoints;

    // Without repeats; with cubicSpline, evenly along a smooth curve through them.
    void SetPoints(std::vector<Vector2> points);
    void Draw(QPainter& painter, const QColor& color) const;  // the painter's y grows downward
};

}

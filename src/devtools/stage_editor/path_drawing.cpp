/*
 * Turns a path with optional arcs into a list of points and draws such a list as a thick line.
 * GetPathLinePoints expands the arcs, UILine::SetPoints drops repeats and may replace the points
 * by samples of a spline, and Draw paints whatever SetPoints left. So SetPoints has to come before
 * Draw.
 */
#include "devtools/stage_editor/path_drawing.h"

#include <QPainter>
#include <algorithm>

#include "runtime/logging/logger.h"

namespace Zedoza::Game {

static const Logger log("Zedoza.Game.StageEditor");

static void AddCircleCurvePoints(std::vector<Vector2>& points, const PathPoint& from, Vector2 to) {
    constexpr int Steps = 20;
    const auto [dx, dy] = from.position - to;
    // A piece that is nearly vertical, or wider than high, gets no extra points. A dx of 100 with
    // a dy of 60 therefore stays a straight line.
    if (std::abs(dx) <= 0.001f || std::abs(dx) - std::abs(dy) > 0.001f) {
        log.Debug("xDiff: ", dx);
        log.Debug("yDiff: ", dy);
        return;
    }
    // The center is one of the two other corners of the box around both points. From (0, 100) to
    // (100, 0) it is (0, 0) with a turn of -90 degrees; flipped it is (100, 100) with 90.
    const Vector2 center = from.flipCircle ? Vector2{to.x, from.position.y} : Vector2{from.position.x, to.y};
    const float degrees = from.flipCircle != (dx * dy < 0) ? -90 : 90;
    for (int i = 1; i < Steps; ++i)
        points.push_back(center + Rotated(from.position - center, degrees * i / Steps));
}

std::vector<Vector2> GetPathLinePoints(const std::vector<PathPoint>& path) {
    std::vector<Vector2> points;
    for (std::size_t i = 0; i < path.size(); ++i) {
        points.push_back(path[i].position);
        if (path[i].circleStart && i + 1 < path.size())
            AddCircleCurvePoints(points, path[i], path[i + 1].position);
    }
    return points;
}

// The natural cubic spline whose parameter is the distance along the straight pieces.
static std::vector<Vector2> SampleSpline(const std::vector<Vector2>& points, int count) {
    // Neighboring points must differ, since the length between them is a divisor, and count must
    // be above 1. SetPoints sees to both before it calls.
    const std::size_t last = points.size() - 1;
    std::vector<float> along{0};
    for (std::size_t i = 0; i < last; ++i) along.push_back(along[i] + Distance(points[i], points[i + 1]));
    const auto length = [&](std::size_t i) { return along[i + 1] - along[i]; };
    const auto slope = [&](std::size_t i) { return (points[i + 1] - points[i]) * (1 / length(i)); };

    // The second derivatives, 0 at both ends, from a system of three diagonals.
    std::vector<Vector2> bends(points.size());
    std::vector<float> upper(points.size());
    for (std::size_t i = 1; i < last; ++i) {
        // Forward elimination: each row is freed of the bend before it. upper[0] is 0, so the
        // first inner point needs no case of its own.
        const float pivot = 2 * (length(i - 1) + length(i)) - length(i - 1) * upper[i - 1];
        upper[i] = length(i) / pivot;
        bends[i] = ((slope(i) - slope(i - 1)) * 6 - bends[i - 1] * length(i - 1)) * (1 / pivot);
    }
    // Back substitution, from the last inner point down, as each bend needs the one after it.
    for (std::size_t i = last - 1; i > 0; --i) bends[i] = bends[i] - bends[i + 1] * upper[i];

    std::vector<Vector2> samples;
    for (std::size_t i = 0; std::ssize(samples) < count;) {
        // Five samples over a length of 100 lie at 0, 25, 50, 75 and 100. i only moves forward,
        // and stops at the last piece even if rounding overshoots the end.
        const float distance = along[last] * samples.size() / (count - 1);
        while (i + 1 < last && distance > along[i + 1]) ++i;
        const float b = (distance - along[i]) / length(i), a = 1 - b;
        // At a given point one of a and b is 1 and the other 0, so the bulge vanishes and the
        // curve passes through the point.
        const Vector2 bulge = bends[i] * (a * a * a - a) + bends[i + 1] * (b * b * b - b);
        samples.push_back(points[i] * a + points[i + 1] * b + bulge * (length(i) * length(i) / 6));
    }
    return samples;
}

void UILine::SetPoints(std::vector<Vector2> points) {
    // unique drops only neighbors that are the same, so a path may come back to an earlier place.
    points.erase(std::ranges::unique(points, AreSame).begin(), points.end());
    linePoints = std::move(points);
    if (!cubicSpline || linePoints.size() < 3) return;
    // At least as many samples as points. The raised number is kept for later calls.
    cubicSplinePoints = std::max<int>(cubicSplinePoints, linePoints.size());
    linePoints = SampleSpline(linePoints, cubicSplinePoints);
}

void UILine::Draw(QPainter& painter, const QColor& color) const {
    QPolygonF line;
    for (const Vector2 point : linePoints) line << QPointF(point.x, -point.y);
    painter.setPen(
        QPen(color, thickness, Qt::SolidLine, lineRoundness > 0 ? Qt::RoundCap : Qt::FlatCap, Qt::RoundJoin));
    painter.drawPolyline(line);
}

}

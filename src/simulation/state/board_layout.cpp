/*
 * Turns a distance walked into a point on the path, by finding the piece that covers it and going
 * along its line or arc. The caller's index makes the next search start near the last answer.
 */
#include "simulation/state/board_layout.h"

#include <algorithm>
#include <cmath>

namespace Zedoza::Game {

std::int32_t PathInfo::FindPathPointByLength(std::int32_t startIndex, float length) const {
    const auto count = static_cast<std::int32_t>(pathPointInfos.size());
    if (startIndex < 0 || startIndex >= count) return -1;
    // One direction is enough, as the pieces lie in order of distance.
    const int direction = length < pathPointInfos[startIndex].pathStart ? -1 : 1;
    for (std::int32_t i = startIndex; i >= 0 && i < count; i += direction)
        if (pathPointInfos[i].pathStart <= length && length <= pathPointInfos[i].pathEnd) return i;
    return -1;
}

Vector2 PathInfo::GetPathPosition(float distanceAlongPath, std::int32_t& pathPointIndex) const {
    distanceAlongPath = std::clamp(distanceAlongPath, 0.0f, pathLength);
    const std::int32_t found = FindPathPointByLength(pathPointIndex, distanceAlongPath);
    // Also the answer for an empty path or an index outside it; the index then stays as it was.
    if (found < 0) return {};
    pathPointIndex = found;

    const PathPointInfo& point = pathPointInfos[found];
    const Vector2 start = point.startPosition, end = point.endPosition;
    const float length = point.pathEnd - point.pathStart;
    const float part =
        length > 0 ? std::clamp((distanceAlongPath - point.pathStart) / length, 0.0f, 1.0f) : 0;
    if (!point.circle) return start + (end - start) * part;

    // From (0, 0) to (10, 10) unflipped, the centre is (0, 10): the arm (0, -10) turns by 90
    // degrees to (10, 0) and so reaches the end.
    const Vector2 center = point.flipCircle ? Vector2{end.x, start.y} : Vector2{start.x, end.y};
    const bool isRising = (start.x - end.x) * (start.y - end.y) >= 0;
    const float degrees = point.flipCircle == isRising ? -90 : 90;
    return center + Rotated(start - center, part * degrees);
}

Vector2 PathInfo::GetPathPosition(float distanceAlongPath) const {
    std::int32_t pathPointIndex = 0;
    return GetPathPosition(distanceAlongPath, pathPointIndex);
}

bool MergeBoardInfo::Contains(Vector2 point) const {
    return std::abs(point.x - position.x) <= size.x / 2 && std::abs(point.y - position.y) <= size.y / 2;
}

}

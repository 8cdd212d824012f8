#pragma once

#include <QColor>
#include <google/protobuf/repeated_field.h>

#include "schema/content/damage.pb.h"

namespace Zedoza::Game {

// White unless the list holds r, g, b and a.
inline QColor GetColor(const google::protobuf::RepeatedField<float>& rgba) {
    return rgba.size() == 4 ? QColor::fromRgbF(rgba[0], rgba[1], rgba[2], rgba[3]) : QColor(Qt::white);
}

// Of the first entry for the type, else white.
inline QColor GetColor(const google::protobuf::RepeatedPtrField<schema::DamageColor>& colors,
                       schema::DamageType type) {
    for (const schema::DamageColor& entry : colors)
        if (entry.damage_type() == type) return GetColor(entry.color());
    return Qt::white;
}

}

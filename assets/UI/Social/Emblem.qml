import QtQuick
import UI.Kit
import Zedoza.Game

// A team's emblem, by whatever name the team has for it.
Picture {
    property string name

    size: 120
    source: SocialIcons.Emblem(name)
}

import QtQuick
import UI.Kit
import Zedoza.Game

// A text of ours with its emphasis, and with its links if they are wanted. Any other tag is shown as it stands, as are
// the tags in whatever Loc put into the text.
LabelFace {
    property string markup
    property bool opensLinks: false

    textFormat: Text.StyledText
    text: LinkOpener.ToHtml(markup, opensLinks)
    linkColor: lit ? Theme.calm[0] : Theme.calm[2]
    onLinkActivated: link => LinkOpener.OnPointerClick(link)
}

import QtQuick
import UI.Kit
import Zedoza.Game

// A text of ours with its emphasis, and with its links if they are wanted. Any other tag is shown as it stands, as are
// the tags in whatever Loc put into the text.
LabelFace {
    property string markup
    property bool opensLinks: false

    readonly property string html: LinkOpener.ToHtml(markup, opensLinks)

    textFormat: Text.StyledText
    text: lit ? html : html.replace(/#ff2e65/gi, Theme.emphasis)  // that red is made for the dark
    linkColor: lit ? Theme.calm[0] : Theme.calm[2]
    onLinkActivated: link => LinkOpener.OnPointerClick(link)
}

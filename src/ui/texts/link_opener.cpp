#include "ui/texts/link_opener.h"

#include "common/texts/markup.h"
#include "common/texts/qt_text.h"
#include "platform/addresses/address_opener.h"
#include "presentation/qml/qml_type.h"

namespace Zedoza::Game {

static const QmlType<LinkOpener> registered;

QString LinkOpener::ToHtml(const QString& markup, bool withLinks) {
    return ToQt(Markup::ToHtml(markup.toStdString(), withLinks));
}

void LinkOpener::OnPointerClick(QString link) {
    // A label hands its link on as the HTML spells it.
    AddressOpener::Current().OpenWebPage(link.replace("&amp;", "&").toStdString());
}

}

#include "moc_link_opener.cpp"

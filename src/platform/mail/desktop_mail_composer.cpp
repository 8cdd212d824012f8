/*
 * Writes a message into the query of a "mailto" address and hands that to the AddressOpener, whose
 * answer becomes Compose's own.
 */
#include <QTextDocumentFragment>
#include <QUrl>

#include "common/texts/qt_text.h"
#include "common/texts/text.h"
#include "platform/addresses/address_opener.h"
#include "platform/mail/mail_composer.h"

namespace Zedoza::Game {

namespace {

// Escapes "&", "?" and "=" too, so a subject such as "A&B" can't begin another field.
std::string Escape(const QString& text) { return QUrl::toPercentEncoding(text, "@").toStdString(); }

// Opens a "mailto" address, which takes plain text only.
class DesktopMailComposer : public MailComposer {
    bool Compose(const MailMessage& message, const std::string&) override {
        QString body = QTextDocumentFragment::fromHtml(ToQt(message.htmlBody)).toPlainText();
        // A "mailto" body breaks its lines with CRLF: "a\nb" becomes "a%0D%0Ab".
        return AddressOpener::Current().Open(Text("mailto:", Escape(ToQt(message.recipient)),
                                                  "?subject=", Escape(ToQt(message.subject)),
                                                  "&body=", Escape(body.replace('\n', "\r\n"))));
    }
};

}

std::unique_ptr<MailComposer> MailComposer::MakeDesktopForm() {
    return std::make_unique<DesktopMailComposer>();
}

}

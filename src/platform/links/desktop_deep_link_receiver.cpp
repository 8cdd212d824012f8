/*
 * Turns program arguments into links, raising them at once or, before Listen, keeping them in
 * their order of arrival.
 */
#include "platform/links/desktop_deep_link_receiver.h"

#include <QUrl>
#include <QUrlQuery>

namespace Zedoza::Game {

std::unique_ptr<DeepLinkReceiver> DeepLinkReceiver::MakeDesktopForm() {
    return std::make_unique<DesktopDeepLinkReceiver>();
}

void DesktopDeepLinkReceiver::Receive(const QString& argument) {
    const QUrl address(argument);
    if (address.scheme() != "gorvinhollows") return;
    LinkActivation link{.uri = argument.toStdString()};
    // Of a name that occurs twice, emplace keeps the first value.
    for (const auto& [name, value] : QUrlQuery(address).queryItems(QUrl::FullyDecoded))
        link.queryString.emplace(name.toStdString(), value.toStdString());

    if (isListening_) LinkActivated.Raise(link);
    else early_.push_back(std::move(link));
}

void DesktopDeepLinkReceiver::Listen() {
    isListening_ = true;
    // The exchange empties early_ before the first handler runs, so a repeated Listen raises
    // nothing twice.
    for (const LinkActivation& link : std::exchange(early_, {})) LinkActivated.Raise(link);
}

}

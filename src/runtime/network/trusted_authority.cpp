/*
 * Adds the certificates of a file to those that Qt accepts by default, for the whole program and
 * its later connections.
 */
#include "runtime/network/trusted_authority.h"

#include <QSslCertificate>
#include <QSslConfiguration>

#include "common/texts/qt_text.h"
#include "runtime/logging/logger.h"

namespace Zedoza {

void TrustAuthority(const std::string& certificateFile) {
    static const Logger log("Zedoza.TrustedAuthority");

    const auto authority = QSslCertificate::fromPath(ToQt(certificateFile));
    if (authority.isEmpty()) return log.Error("No certificate in the file of the trusted authority");

    auto configuration = QSslConfiguration::defaultConfiguration();
    // Each new HttpRequestManager may call this with the same file, and a repeated call must not
    // add it twice.
    if (configuration.caCertificates().contains(authority.front())) return;
    configuration.addCaCertificates(authority);  // setting a whole list would shut out the system's
    QSslConfiguration::setDefaultConfiguration(configuration);
}

}

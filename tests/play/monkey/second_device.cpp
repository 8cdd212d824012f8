/*
 * Starts this test program again as a child process, which gets its orders through environment
 * variables and answers in printed lines. Play belongs to the parent, IsThis and Join to the
 * child. The desktop store's file is copied over before the run and back after it, so that both
 * devices see the same purchases.
 */
#include "play/monkey/second_device.h"

#include <QCoreApplication>
#include <QProcess>
#include <iostream>

#include "common/texts/text.h"
#include "play/monkey/monkey.h"
#include "play/played_game.h"
#include "runtime/application.h"
#include "runtime/configuration/settings.h"
#include "runtime/network/backend.h"
#include "runtime/network/trusted_authority.h"

namespace Zedoza::Game {

namespace fs = std::filesystem;

constexpr char Folder[] = "SECOND_DEVICE", Host[] = "SECOND_DEVICE_HOST",
               Authority[] = "SECOND_DEVICE_AUTHORITY", Seed[] = "SECOND_DEVICE_SEED", Paid[] = "Paid ";

static void CopyStore(const fs::path& from, const fs::path& to) {
    const fs::path file = "desktop_store.json";
    if (fs::exists(from / file)) fs::copy_file(from / file, to / file, fs::copy_options::overwrite_existing);
}

std::optional<std::vector<std::string>> SecondDevice::Play(PlayedGame& first, std::uint32_t seed) {
    const fs::path folder = first.OtherDevice();
    CopyStore(Application::DataFolder(), folder);
    auto environment = QProcessEnvironment::systemEnvironment();
    environment.insert(Folder, QString::fromStdString(folder));
    environment.insert(Host, QString::fromStdString(first.Backend().Host()));
    environment.insert(Authority, QString::fromStdString(first.Backend().CertificateAuthority()));
    environment.insert(Seed, QString::number(seed));

    QProcess other;
    other.setProcessEnvironment(environment);
    other.setProcessChannelMode(QProcess::MergedChannels);
    other.start(QCoreApplication::applicationFilePath(), {"--gtest_filter=MonkeyTest.BreaksNothing"});
    // Without a time limit; this process handles no events meanwhile, so its own game stands
    // still.
    other.waitForFinished(-1);
    CopyStore(folder, Application::DataFolder());
    const QByteArray said = other.readAll();
    std::vector<std::string> payments;
    for (const QByteArray& line : said.split('\n')) {
        if (line.startsWith("Monkey")) std::cout << "  Second" << line.toStdString() << "\n";
        // In Base64, so that a payment with line breaks or odd bytes still fits on one line.
        if (line.startsWith(Paid))
            payments.push_back(QByteArray::fromBase64(line.mid(qstrlen(Paid))).toStdString());
    }
    // The exit code carries the child's failed expectations too. The message gets the end of its
    // output, error stream included, since the channels are merged.
    if (other.exitStatus() != QProcess::NormalExit || other.exitCode() != 0)
        throw std::runtime_error(
            Text("It went wrong on the second device:\n", said.right(4000).toStdString()));
    // No value at all, unlike the empty list of a player who was paid nothing.
    if (said.contains("AccountDeletedDialog")) return {};
    return payments;
}

bool SecondDevice::IsThis() { return qEnvironmentVariableIsSet(Folder); }

void SecondDevice::Join(ErrorWatch& errors) {
    // The address and the authority must be set before the game is made, since its constructor
    // opens it.
    Settings::Current().backendHost = qEnvironmentVariable(Host).toStdString();
    SetBackendAddress("https://" + Settings::Current().backendHost);
    TrustAuthority(qEnvironmentVariable(Authority).toStdString());
    PlayedGame game(qEnvironmentVariable(Folder).toStdString());
    Monkey monkey(game, errors, qEnvironmentVariableIntValue(Seed));
    monkey.Join(15);
    for (const std::string& payment : monkey.Payments())
        std::cout << Paid << QByteArray::fromStdString(payment).toBase64().toStdString() << "\n";
}

}

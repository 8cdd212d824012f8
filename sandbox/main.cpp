/*
 * Runs the backend from the command line, or with --release only writes the game's content and
 * ends. Serve takes the folder for itself, starts the server, writes the settings file with which
 * games find it, and then sleeps until SIGINT or SIGTERM. That file is also read at the next
 * start, which is how secrets survive from run to run.
 */
#include <QCommandLineParser>
#include <QCoreApplication>
#include <QLockFile>
#include <csignal>
#include <iostream>

#include "common/files/game_file.h"
#include "common/texts/qt_text.h"
#include "common/texts/text.h"
#include "runtime/configuration/settings.h"
#include "runtime/resources.h"
#include "sandbox/server.h"
#include "sandbox/services/services.h"

using namespace Zedoza;
namespace fs = std::filesystem;

// Whoever exports the sandbox's own file for the games may also start it with that, even before there is one.
static void CheckSettings(const fs::path& ownFile) {
    // An unreadable file is an error unless it is our own, which is written later anyway. Both
    // paths are made canonical first, weakly, because the file need not exist yet.
    const std::string& file = Settings::Current().unreadableFile;
    if (!file.empty() && fs::weakly_canonical(fs::absolute(file)) != fs::weakly_canonical(ownFile))
        throw std::runtime_error(Text("The settings in ", file, " can't be read."));
}

// Not the values for development: in place of a program's own they would open none of its saves.
static std::string OwnSecrets() {
    // Compares the settings in force with those loaded from no file, and returns a "key=value"
    // line for each secret that differs, or an empty text if none does.
    const Settings& ours = Settings::Current();
    const Settings development = Settings::Load({});
    std::string lines;
    for (const auto& [key, secret] : {std::pair("signing_text", &Settings::signingText),
                                      {"help_integrity_text", &Settings::helpIntegrityText},
                                      {"save_passphrase", &Settings::savePassphrase},
                                      {"save_cipher_salt", &Settings::saveCipherSalt}})
        if (ours.*secret != development.*secret) lines += Text(key, "=", ours.*secret, "\n");
    return lines;
}

// The steps depend on their order: signals are blocked before the server exists, as threads
// inherit the mask, and the folder is made before the lock file in it.
static void Serve(const fs::path& folder, int port, std::chrono::hours clockAhead) {
    // Blocked before there are other threads, the signals wait for this one.
    sigset_t quit;
    sigemptyset(&quit);
    for (const int signal : {SIGINT, SIGTERM}) sigaddset(&quit, signal);
    pthread_sigmask(SIG_BLOCK, &quit, nullptr);

    fs::create_directories(folder);
    const fs::path settings = folder / "settings.txt";
    // Other secrets than last time would end the games of all who play here.
    if (qEnvironmentVariableIsEmpty("GORVIN_SETTINGS")) Settings::Current() = Settings::Load(settings);
    CheckSettings(settings);
    QLockFile lock(ToQt((folder / "lock").string()));
    // By default Qt takes a lock older than 30 seconds for stale. This one is held as long as the
    // server runs, so its age must not count.
    lock.setStaleLockTime(0);
    if (!lock.tryLock()) throw std::runtime_error("Another sandbox uses this folder, or it is read-only");

    Sandbox::Server server(folder, ProgramFolder() / "../content", port);
    server.SetBehaviour({.clockAhead = clockAhead});
    // Host and authority come from the server, so it must exist first. The whole file is replaced,
    // and without OwnSecrets the secrets read from it above would be lost.
    GameFile::WriteAllText(settings, Text("backend_host=", server.Host(), "\ntrusted_authority=",
                                          server.CertificateAuthority().string(), "\n", OwnSecrets()));
    std::cout << "Serving " << server.Host() << " to games started with GORVIN_SETTINGS=" << settings.string()
              << std::endl;

    // On return the server is destroyed before the lock, in reverse order of declaration, so no
    // other sandbox gets the folder while this one is closing.
    int received = 0;
    sigwait(&quit, &received);
}

static void Release(const fs::path& folder) {
    // Touches neither settings nor lock, so it can run beside a sandbox that is serving.
    const std::string version = Sandbox::WriteRelease(ProgramFolder() / "../content", folder);
    std::cout << "Wrote content " << version << " to " << folder.string()
              << ". Upload it before discovery names this version." << std::endl;
}

int main(int argc, char** argv) try {
    const QCoreApplication application(argc, argv);
    const QCommandLineOption port("port", "The port of the web services; else that of the last run.",
                                  "number");
    const QCommandLineOption ahead("hours-ahead", "Sets the clock forward, past a season's end, say.",
                                   "hours");
    const QCommandLineOption release(
        "release", "Only writes the game's content into the folder, for a web server to serve.");
    QCommandLineParser arguments;
    arguments.setApplicationDescription("The backend of Gorvin Hollows, for several games on this machine.");
    arguments.addHelpOption();
    arguments.addOptions({port, ahead, release});
    arguments.addPositionalArgument("folder", "Where it keeps all that it knows.");
    // Ends the program itself after --help or an unknown option.
    arguments.process(application);
    // showHelp doesn't return, so there is exactly one argument from here on.
    if (arguments.positionalArguments().size() != 1) arguments.showHelp(1);

    // Absolute, because the settings path printed by Serve is meant for games that may run in
    // another working directory.
    const fs::path folder = fs::absolute(arguments.positionalArguments().front().toStdString());
    // An option that was left out reads as an empty text and so as 0, which for the clock means no
    // shift.
    if (arguments.isSet(release)) Release(folder);
    else
        Serve(folder, arguments.value(port).toUShort(), std::chrono::hours(arguments.value(ahead).toShort()));
} catch (const std::runtime_error& error) {
    // Filesystem errors arrive here too, since they derive from runtime_error. By now Serve's
    // locals are gone, and the lock with them.
    std::cerr << error.what() << '\n';
    return 1;
}

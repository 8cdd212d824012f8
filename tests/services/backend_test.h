#pragma once

#include <QTemporaryDir>
#include <filesystem>
#include <gtest/gtest.h>
#include <memory>
#include <string>

#include "common/texts/text.h"
#include "runtime/game_constants.h"
#include "runtime/network/backend.h"
#include "runtime/network/http_request_manager.h"
#include "runtime/network/trusted_authority.h"
#include "runtime/service_locator.h"
#include "runtime/tasks/await.h"
#include "sandbox/server.h"
#include "services/identity/persistent_data_path_storage_driver.h"
#include "services/identity/user_account_manager.h"

namespace Zedoza::Services {

// A fresh device that talks to the local backend.
class BackendTest : public testing::Test {
protected:
    BackendTest() {
        SetBackendAddress("https://" + Backend().Host());
        Game::ServiceLocator::Requests = std::make_shared<Game::HttpRequestManager>();
    }
    ~BackendTest() override {
        Backend().SetBehaviour({});
        Game::ServiceLocator::Requests = nullptr;
    }

    // One for all tests, since a program can't take back its trust in a certificate authority.
    static Sandbox::Server& Backend() {
        static const QTemporaryDir folder;
        static const std::filesystem::path path = folder.path().toStdString();
        static Sandbox::Server server = [] {
            std::filesystem::create_directories(path / "content");
            return Sandbox::Server(path / "state", path / "content");
        }();
        static const bool isTrusted = (TrustAuthority(server.CertificateAuthority().string()), true);
        (void)isTrusted;
        return server;
    }

    // The client as a start of the game makes it.
    std::unique_ptr<Identity::UserAccountManager> StartClient() const {
        return std::make_unique<Identity::UserAccountManager>(
            std::make_unique<Identity::PersistentDataPathStorageDriver>(device), Game::GameConstants::AppId,
            "1.0.000", "{}");
    }

    QTemporaryDir folder;
    std::filesystem::path device = folder.path().toStdString();
    std::filesystem::path identityFile = device / "__identity.bin";
    std::filesystem::path spareIdentityFile = device / "__identity_spare.bin";
};

// Whether the task ends with an error.
template <class T>
QCoro::Task<bool> Fails(QCoro::Task<T> task) {
    try {
        co_await task;
        co_return false;
    } catch (const std::exception&) {
        co_return true;
    }
}

}

#pragma once

#include <QCoroTask>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "commands/saves/save_state_manager.h"
#include "runtime/network/storage_url.h"
#include "services/transport/service_session.h"

namespace Zedoza {
class ITimeProvider;
}

namespace Zedoza::Services::Storage {

struct DesiredUrl;
struct GetSignedUrlResult;

// Keeps the players' saves in the cloud, behind signed addresses. Those are asked for anew when they expire.
class SaveStateManager : public Game::ISaveStateManager {
public:
    SaveStateManager(ServiceSession session, std::shared_ptr<const ITimeProvider> timeProvider,
                     std::vector<std::string> saveNames);

    // Asked once the service has ended the session: for a new one of the same player, or none.
    std::function<QCoro::Task<std::optional<ServiceSession>>()> RenewSession;

    // Without addresses no save can be read or written. False: there are no new ones.
    QCoro::Task<bool> RequestUrls();

    QCoro::Task<Game::SaveStateFetchResult> Fetch(std::string saveName,
                                                  std::string knownVersion = {}) override;
    QCoro::Task<Game::SaveStateWriteResult> Save(std::string saveName, std::string payload,
                                                 std::string replaced = {}) override;
    QCoro::Task<bool> Archive(std::string saveName, std::string payload) override;
    QCoro::Task<bool> PutAside(std::string saveName, std::string bytes) override;

private:
    struct SaveUrls {
        StorageUrl read, write, archive;
    };
    using Use = StorageUrl SaveUrls::*;

    QCoro::Task<GetSignedUrlResult> Sign(std::vector<DesiredUrl> wishes);
    // The address is empty if there is none.
    QCoro::Task<StorageUrl> GetUrl(std::string saveName, Use use);
    [[nodiscard]] QCoro::Task<Game::SaveStateWriteResult> Write(std::string saveName, Use use,
                                                                std::string payload, std::string replaced);

    ServiceSession session_;
    std::shared_ptr<const ITimeProvider> timeProvider_;
    std::vector<std::string> saveNames_;
    std::string archiveSuffix_;  // dated by the start of the run, so that a run makes one copy
    std::map<std::string, SaveUrls> urls_;
};

}

#pragma once

#include <QCoroTask>
#include <string>

#include "common/texts/named_enum.h"
#include "platform/sdk.h"

namespace Zedoza::Game {

NAMED_ENUM(FilePermission, Denied, Granted, ShouldAsk)

// Lets the player choose one of the device's files.
class FilePicker : public Sdk<FilePicker> {
public:
    struct Pick {
        FilePermission permission;  // unless granted, the picker didn't start
        // Of a file that the game can open, so a copy where the system has only a stream. Empty: cancelled.
        std::string path = {};
    };

    static std::unique_ptr<FilePicker> MakeDesktopForm();

    virtual FilePermission CheckPermission() const = 0;
    virtual QCoro::Task<FilePermission> RequestPermission() = 0;
    virtual QCoro::Task<Pick> PickFile(std::string mimeType) = 0;  // "image/*"
};

}

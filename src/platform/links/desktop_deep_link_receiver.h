#pragma once

#include <QString>
#include <vector>

#include "platform/links/deep_link_receiver.h"

namespace Zedoza::Game {

// A link comes as an argument of the program: gorvinhollows://open?AppAction=...
class DesktopDeepLinkReceiver : public DeepLinkReceiver {
public:
    void Receive(const QString& argument);  // what is no link of the game's is ignored
    void Listen() override;

private:
    bool isListening_ = false;
    std::vector<LinkActivation> early_;
};

}

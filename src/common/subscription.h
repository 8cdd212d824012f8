#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace Zedoza {

// Keeps a handler subscribed while it lives.
class [[nodiscard]] Subscription {
public:
    Subscription() = default;
    explicit Subscription(std::shared_ptr<const void> handler) : handler_(std::move(handler)) {}
    Subscription(Subscription&&) = default;
    Subscription& operator=(Subscription&&) = default;

private:
    std::shared_ptr<const void> handler_;
};

// Who listens to one kind of event, in the order in which they subscribed.
template <class... Args>
class Subscribers {
public:
    using Handler = std::function<void(Args...)>;

    Subscription Subscribe(Handler handler) {
        std::erase_if(handlers_, [](const auto& ended) { return ended.expired(); });
        const auto kept = std::make_shared<const Handler>(std::move(handler));
        handlers_.push_back(kept);
        return Subscription(kept);
    }

    // Reaches those subscribed when it begins, except those who end meanwhile.
    void Raise(Args... args) const {
        for (const auto& subscribed : std::vector(handlers_))
            if (const auto handler = subscribed.lock()) (*handler)(args...);
    }

private:
    std::vector<std::weak_ptr<const Handler>> handlers_;
};

}

#pragma once

#include <algorithm>
#include <cstddef>
#include <map>
#include <set>
#include <vector>

namespace Zedoza {

// An undirected graph over items that can be ordered.
template <class Item>
class Graph {
public:
    void Add(const Item& item, const std::vector<Item>& neighbors) {
        const Node node = NodeOf(item);
        for (const Item& neighbor : neighbors) {
            const Node other = NodeOf(neighbor);
            neighbors_[node].insert(other);
            neighbors_[other].insert(node);
        }
    }

    // Of three nodes or more; cycles through the same nodes count as one. Walks every path: for small graphs.
    // Waits for a check of content that may hold circles.
    std::size_t CountCycles() const {
        Cycles cycles;
        for (Node start = 0; start < neighbors_.size(); ++start) Search({start}, cycles);
        return cycles.size();
    }

private:
    using Node = std::size_t;
    using Cycles = std::set<std::set<Node>>;

    Node NodeOf(const Item& item) {
        const auto [entry, isNew] = nodes_.try_emplace(item, neighbors_.size());
        if (isNew) neighbors_.emplace_back();
        return entry->second;
    }

    void Search(const std::vector<Node>& path, Cycles& cycles) const {
        for (const Node next : neighbors_[path.back()]) {
            if (next == path.front() && path.size() > 2) cycles.emplace(path.begin(), path.end());
            if (std::ranges::find(path, next) != path.end()) continue;
            std::vector<Node> longer = path;
            longer.push_back(next);
            Search(longer, cycles);
        }
    }

    std::map<Item, Node> nodes_;
    std::vector<std::set<Node>> neighbors_;  // by node
};

}

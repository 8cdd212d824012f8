/*
 * Builds small undirected graphs from strings and checks how many cycles are counted.
 */
#include "common/graph.h"

#include <gtest/gtest.h>
#include <string>

TEST(Graph, CountsEachSetOfNodesThatACycleJoins) {
    struct Case {
        const char* name;
        std::vector<std::string> links;  // a node, then its neighbours
        std::size_t cycles;
    };
    // Four linked nodes hold 4 triangles and 3 ways round all four. Those 3 join the same nodes
    // and count once, which gives 5.
    for (const Case& c :
         {Case{"a pair, linked twice and to itself", {"aab", "ba"}, 0}, Case{"a tree", {"abc", "cd"}, 0},
          Case{"a triangle", {"abc", "bc"}, 1}, Case{"a square", {"abd", "cbd"}, 1},
          Case{"four, all linked", {"abcd", "bcd", "cd"}, 5}}) {
        SCOPED_TRACE(c.name);
        Zedoza::Graph<char> graph;
        for (const std::string& link : c.links) graph.Add(link.front(), {link.begin() + 1, link.end()});
        EXPECT_EQ(graph.CountCycles(), c.cycles);
    }
}

/*
 * Carries a request into the router and its reply out; a reply left untouched is a success with an
 * empty body.
 */
#pragma once

#include <map>
#include <string>

namespace Zedoza::Sandbox {

struct HttpRequest {
    std::string method;
    std::string path;
    std::map<std::string, std::string> query;
    std::string signature;  // the header "Session-Id"
    std::string ifMatch, ifNoneMatch;
    std::string body;
};

struct HttpReply {
    int status = 200;
    std::string body = "";
    std::string type = "application/octet-stream";
    std::string entityTag = "";
};

}

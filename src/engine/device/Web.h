#pragma once
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/flow/Flow.h"

namespace mapwright {

struct WebAnswer {
    int status = 0;  // 0 if there was no answer
    std::string text;
    std::string error;  // why there was no answer
};
using WebFields = std::vector<std::pair<std::string, std::string>>;

// These send a request without blocking the game, and give up after `maximumSeconds`. Only http and https work. Parse
// long answers in `readOnWorker`, which runs on the thread that receives them.
Flow<WebAnswer> WebGet(std::string address, float maximumSeconds,
                       std::function<void(const WebAnswer&)> readOnWorker = {});
Flow<WebAnswer> WebPost(std::string address, WebFields form, float maximumSeconds);
Flow<WebAnswer> WebPostJson(std::string address, std::string document, float maximumSeconds);

// "version=1.0&name=a%20b"
std::string EncodeWebFields(const WebFields& fields);

}  // namespace mapwright

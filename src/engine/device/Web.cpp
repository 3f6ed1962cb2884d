#include "engine/device/Web.h"

#include <curl/curl.h>

#include <atomic>

#include "engine/base/LambdaDisposable.h"
#include "engine/flow/Loop.h"

namespace mapwright {
namespace {

// No answer that the game expects is nearly as long.
constexpr std::size_t maximumMegabytes = 4;

std::size_t Receive(const char* data, std::size_t, std::size_t size, void* text) {
    auto& received = *static_cast<std::string*>(text);
    if (received.size() + size > maximumMegabytes << 20) return 0;
    received.append(data, size);
    return size;
}

int StopWhenSet(void* isUnwanted, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
    return *static_cast<const std::atomic<bool>*>(isUnwanted);
}

struct Request {
    std::string address, body;
    bool isPost = false, isJson = false;
    float maximumSeconds = 0;
    std::function<void(const WebAnswer&)> read;
    std::atomic<bool> isUnwanted = false;

    WebAnswer Send() const {
        static const auto ready = curl_global_init(CURL_GLOBAL_DEFAULT);
        std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> curl(ready == 0 ? curl_easy_init() : nullptr,
                                                                 curl_easy_cleanup);
        if (!curl) return {.error = "There is no network here"};
        WebAnswer answer;
        auto set = [&](CURLoption option, auto value) { curl_easy_setopt(curl.get(), option, value); };
        set(CURLOPT_URL, address.c_str());
        set(CURLOPT_PROTOCOLS_STR, "http,https");
        set(CURLOPT_FOLLOWLOCATION, 1L);
        set(CURLOPT_NOSIGNAL, 1L);
        set(CURLOPT_QUICK_EXIT, 1L);  // doesn't wait for a name server that gives no answer
        set(CURLOPT_TIMEOUT_MS, static_cast<long>(maximumSeconds * 1000));
        set(CURLOPT_WRITEFUNCTION, Receive);
        set(CURLOPT_WRITEDATA, &answer.text);
        set(CURLOPT_NOPROGRESS, 0L);
        set(CURLOPT_XFERINFOFUNCTION, StopWhenSet);
        set(CURLOPT_XFERINFODATA, &isUnwanted);
        std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> headers(nullptr, curl_slist_free_all);
        if (isJson) headers.reset(curl_slist_append(nullptr, "Content-Type: application/json"));
        set(CURLOPT_HTTPHEADER, headers.get());
        if (isPost) set(CURLOPT_POSTFIELDS, body.c_str());
        const auto result = curl_easy_perform(curl.get());
        if (result == CURLE_OPERATION_TIMEDOUT) return {.error = "Request timeout"};
        if (result == CURLE_WRITE_ERROR)
            return {.error = fmt::format("The answer is longer than {} MB", maximumMegabytes)};
        if (result != CURLE_OK) return {.error = curl_easy_strerror(result)};
        long status = 0;
        curl_easy_getinfo(curl.get(), CURLINFO_RESPONSE_CODE, &status);
        answer.status = static_cast<int>(status);
        return answer;
    }
};

// If the flow ends before the answer arrives, the request is cancelled.
Flow<WebAnswer> Send(std::shared_ptr<Request> request) {
    const LambdaDisposable giveUp([request] { request->isUnwanted = true; });
    auto work = OnWorker([request] {
        auto answer = request->Send();
        if (request->read) request->read(answer);
        return answer;
    });
    co_return co_await std::move(work);
}

std::shared_ptr<Request> MakeRequest(std::string address, float maximumSeconds) {
    auto request = std::make_shared<Request>();
    request->address = std::move(address);
    request->maximumSeconds = maximumSeconds;
    return request;
}

std::shared_ptr<Request> MakePost(std::string address, std::string body, float maximumSeconds) {
    auto request = MakeRequest(std::move(address), maximumSeconds);
    request->isPost = true;
    request->body = std::move(body);
    return request;
}

}  // namespace

Flow<WebAnswer> WebGet(std::string address, float maximumSeconds, std::function<void(const WebAnswer&)> readOnWorker) {
    auto request = MakeRequest(std::move(address), maximumSeconds);
    request->read = std::move(readOnWorker);
    return Send(std::move(request));
}

Flow<WebAnswer> WebPost(std::string address, WebFields form, float maximumSeconds) {
    return Send(MakePost(std::move(address), EncodeWebFields(form), maximumSeconds));
}

Flow<WebAnswer> WebPostJson(std::string address, std::string document, float maximumSeconds) {
    auto request = MakePost(std::move(address), std::move(document), maximumSeconds);
    request->isJson = true;
    return Send(std::move(request));
}

std::string EncodeWebFields(const WebFields& fields) {
    auto encode = [](const std::string& text) {
        std::unique_ptr<char, decltype(&curl_free)> encoded(
            curl_easy_escape(nullptr, text.data(), static_cast<int>(text.size())), curl_free);
        return std::string(encoded.get());
    };
    std::string text;
    for (auto& [name, value] : fields) text += (text.empty() ? "" : "&") + encode(name) + "=" + encode(value);
    return text;
}

}  // namespace mapwright

#pragma once
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace mapwright {

// A web server on this machine that gives the same answer to everybody and remembers what it was asked.
class LocalServer {
public:
    explicit LocalServer(std::string answer, std::string status = "200 OK")
        : answer_("HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(answer.size()) +
                  "\r\nConnection: close\r\n\r\n" + answer) {
        socket_ = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in place{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof place;
        bind(socket_, reinterpret_cast<sockaddr*>(&place), size);
        listen(socket_, 8);
        getsockname(socket_, reinterpret_cast<sockaddr*>(&place), &size);
        port_ = ntohs(place.sin_port);
        thread_ = std::thread([this] { Serve(); });
    }
    ~LocalServer() {
        shutdown(socket_, SHUT_RDWR);
        thread_.join();
        close(socket_);
    }

    std::string Address() const { return "http://127.0.0.1:" + std::to_string(port_) + "/"; }
    std::mutex answering;  // lock it to delay the answers
    std::vector<std::string> Requests() {
        std::lock_guard guard(lock_);
        return requests_;
    }

private:
    void Serve() {
        for (int client; (client = accept(socket_, nullptr, nullptr)) >= 0; close(client)) {
            std::string request(4096, 0);
            request.resize(
                static_cast<std::size_t>(std::max<ssize_t>(read(client, request.data(), request.size()), 0)));
            {
                std::lock_guard guard(lock_);
                requests_.push_back(request);
            }
            std::lock_guard turn(answering);
            [[maybe_unused]] auto written = write(client, answer_.data(), answer_.size());
        }
    }

    std::string answer_;
    int socket_, port_;
    std::mutex lock_;
    std::vector<std::string> requests_;
    std::thread thread_;
};

}  // namespace mapwright

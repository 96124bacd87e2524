#pragma once
#include <arpa/inet.h>
#include <map>
#include <string>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>
#include <vector>

/// Answers each path in its own way, good or bad, one connection after the other.
class Server {
  public:
    std::string address;
    std::map<std::string, std::string>
        pages; ///< more paths and what they answer; filled before the first request

    Server() : socket(::socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in place{};
        place.sin_family = AF_INET;
        place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof place;
        bind(socket, reinterpret_cast<sockaddr*>(&place), size);
        listen(socket, 8);
        getsockname(socket, reinterpret_cast<sockaddr*>(&place), &size);
        address = "http://127.0.0.1:" + std::to_string(ntohs(place.sin_port));
        thread = std::thread([this] {
            for (int client; (client = accept(socket, nullptr, nullptr)) >= 0;) serve(client);
        });
    }
    ~Server() {
        shutdown(socket, SHUT_RDWR);
        thread.join();
        for (int client : silent) ::close(client);
        ::close(socket);
    }

  private:
    int socket;
    std::vector<int> silent;
    std::thread thread;

    void serve(int client) {
        std::string request;
        char piece[4096];
        auto wanted = [&] {
            auto end = request.find("\r\n\r\n");
            auto length = request.find("Content-Length: ");
            if (end == request.npos) return request.size() + 1;
            return end + 4 + (length < end ? std::stoul(request.substr(length + 16)) : 0);
        };
        while (request.size() < wanted()) {
            ssize_t got = recv(client, piece, sizeof piece, 0);
            if (got <= 0) break;
            request.append(piece, std::size_t(got));
        }
        if (request.empty()) { // somebody has come and thought better of it
            ::close(client);
            return;
        }
        std::string path = request.substr(request.find(' ') + 1);
        path.resize(path.find_first_of(" ?"));
        if (path == "/silent") {
            silent.push_back(client);
            return;
        }
        std::string reply = "HTTP/1.1 200 OK\r\nX-Kind: Echo \r\nConnection: close\r\nContent-Length: " +
                            std::to_string(request.size()) + "\r\n\r\n" + request;
        if (auto page = pages.find(path); page != pages.end())
            reply = "HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: " +
                    std::to_string(page->second.size()) + "\r\n\r\n" + page->second;
        if (path == "/missing") reply = "HTTP/1.1 404 No\r\nConnection: close\r\nContent-Length: 2\r\n\r\nno";
        if (path == "/moved")
            reply = "HTTP/1.1 302 Go\r\nLocation: /echo\r\nConnection: close\r\nContent-Length: 0\r\n\r\n";
        if (path == "/cut") reply = "HTTP/1.1 200 OK\r\nContent-Length: 500\r\n\r\nonly this";
        if (path == "/file")
            reply = "HTTP/1.1 302 Go\r\nLocation: file:///etc/hostname\r\nContent-Length: 0\r\n\r\n";
        if (path == "/slow") reply = "HTTP/1.1 200 OK\r\nContent-Length: 500000\r\n\r\n";
        if (path == "/away") // this machine, under a name that could be any other's
            reply = "HTTP/1.1 307 Go\r\nLocation: http://0.0.0.0" + address.substr(address.rfind(':')) +
                    "/echo\r\nConnection: close\r\nContent-Length: 0\r\n\r\n";
        send(client, reply.data(), reply.size(), MSG_NOSIGNAL);
        if (path == "/slow") // a blank now and then, until nobody listens
            while (send(client, " ", 1, MSG_NOSIGNAL) == 1) usleep(50'000);
        ::close(client);
    }
};

#include "server/Service.h"
#include "stage/Files.h"
#include "stage/Utf8.h"
#include <condition_variable>
#include <httplib.h>
#include <list>
#include <openssl/rand.h>
#include <thread>

using namespace service;

static std::vector<Route>& routes() {
    static std::vector<Route> all;
    return all;
}

bool service::enter(std::vector<Route> more) {
    routes().insert(routes().end(), more.begin(), more.end());
    return true;
}

std::string service::random(int bytes) {
    std::string text;
    for (int i = 0; i < bytes; ++i) {
        unsigned char byte = 0;
        if (RAND_bytes(&byte, 1) != 1) throw std::runtime_error("this machine gives no random numbers");
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

Answer service::page(const std::string& title, const std::string& markup) {
    return {200, "text/html; charset=utf-8",
            "<!doctype html><html lang=zh><meta charset=utf-8><meta name=viewport content=width=device-width>"
            "<title>" +
                title +
                "</title><style>body{font:18px/1.7 serif;max-width:34em;margin:2em auto;"
                "padding:0 1em;background:#f4ecd8;color:#3a2a1a}button{font:inherit;padding:.4em 1.4em;"
                "margin-right:1em}</style><h1>" +
                title + "</h1>" + markup};
}

Answer service::sendFile(const std::string& path) {
    if (auto bytes = stage::files::readText(path)) return {200, "application/octet-stream", *bytes};
    return {404, "application/json", refuse("服务器上没有这个文件。").dump()};
}

namespace {

/// A thread for each connection, so that those who say nothing keep nobody else waiting.
class Threads : public httplib::TaskQueue {
    static constexpr std::size_t most = 1000;
    std::mutex lock;
    std::condition_variable ended;
    std::list<std::thread> running;
    std::vector<std::thread> over;

    void clear() { // with the lock
        for (auto& thread : over) thread.join();
        over.clear();
    }

  public:
    void enqueue(std::function<void()> work) override {
        std::unique_lock guard(lock);
        ended.wait(guard, [this] { return running.size() < most; });
        clear();
        auto place = running.emplace(running.end());
        *place = std::thread([this, place, work = std::move(work)] {
            work();
            std::lock_guard guard(lock);
            over.push_back(std::move(*place));
            running.erase(place);
            ended.notify_all();
        });
    }
    void shutdown() override {
        std::unique_lock guard(lock);
        ended.wait(guard, [this] { return running.empty(); });
        clear();
    }
};

} // namespace

struct Service::Desk {
    httplib::Server server;
    std::thread thread;
    std::mutex lock; // of the service and all that it knows
    std::condition_variable changed;
    bool closed = false;
    int requests = 0;
    std::map<std::string, Fault> faults;
};

static std::string lower(std::string text) {
    for (char& c : text) c = char(std::tolower(static_cast<unsigned char>(c)));
    return text;
}

/// Only what is no secret, and nothing that a newline in it could turn into a line of its own.
static std::string summary(const httplib::Request& request) {
    std::string text = request.method + " " + request.path;
    for (const char* name :
         {"email", "phone", "os", "version", "slot", "size", "story_name", "influence_name"})
        if (request.has_param(name)) text += std::string(" ") + name + "=" + request.get_param_value(name);
    for (char& c : text)
        if (static_cast<unsigned char>(c) < ' ') c = ' ';
    return text;
}

/// What the book can keep.
static bool isText(const std::string& bytes) { return stage::toUtf8(stage::fromUtf8(bytes)) == bytes; }

static const Route* routeFor(const httplib::Request& request) {
    for (const Route& route : routes()) {
        const std::string path = "/" + route.path.substr(0, route.path.find('?'));
        if (route.method == request.method &&
            (path.ends_with('/') ? request.path.starts_with(path) : request.path == path))
            return &route;
    }
    return nullptr;
}

/// None begins empty. One that is there and can't be read would cost everybody his account, so it stays for
/// whoever can mend it.
static Json readBook(const std::string& path, const std::string& sound) {
    if (!stage::files::exists(path)) return Json::object();
    const std::string text = stage::files::readText(path).value_or("");
    Json book = Json::parse(text, nullptr, false);
    if (!book.is_object())
        throw std::runtime_error("the accounts in " + path + " can't be read. " +
                                 (stage::files::exists(sound)
                                      ? sound + " holds them as they were last: put it in their place."
                                      : "Mend the file, or move it away to begin without accounts."));
    stage::files::write(sound, text.data(), text.size(), true);
    return book;
}

Service::Service(Options wish) : options(std::move(wish)), desk(std::make_unique<Desk>()) {
    const std::string bookFile = file("book.json"), soundBook = file("book-sound.json");
    book = readBook(bookFile, soundBook);

    auto answer = [this, bookFile, soundBook](const httplib::Request& request, httplib::Response& response) {
        auto reply = [&response](const Answer& answer) {
            response.status = answer.status;
            response.set_content(answer.body, answer.type.c_str());
        };
        std::unique_lock lock(desk->lock);
        ++desk->requests;
        print(summary(request));
        auto fault = desk->faults.find(request.path.substr(1));
        const Fault wrong = fault == desk->faults.end() ? Fault::Works : fault->second;
        auto cutOff = [&response] {
            response.set_content_provider(1000, "application/json", [](std::size_t, std::size_t, auto& sink) {
                sink.write("{\"result\":", 10);
                return false;
            });
        };
        switch (wrong) {
        case Fault::Silent:
            desk->changed.wait(lock, [&] { return desk->closed || fault->second != Fault::Silent; });
            return;
        case Fault::CutsOff: return cutOff();
        case Fault::Refuses: return reply(refuse("服务器现在不接受这个请求。"));
        case Fault::Works:
        case Fault::LosesAnswer: break;
        }
        const Route* route = routeFor(request);
        if (!route) {
            response.status = 404;
            return;
        }
        Call call{.body = request.body, .path = request.path};
        for (auto& [name, value] : request.params) {
            if (!isText(value)) return reply(refuse("请求里有不是文字的内容。"));
            call.fields[name] = value;
        }
        for (auto& [name, value] : request.headers) call.headers[lower(name)] = value;
        const Json before = book;
        const Answer answer = route->answer(*this, call);
        if (book != before) {
            const std::string text = book.dump(1);
            if (!stage::files::write(bookFile, text.data(), text.size(), true)) {
                book = before;
                return reply(refuse("服务器的磁盘写不进去。"));
            }
            stage::files::write(soundBook, text.data(), text.size(), true);
        }
        wrong == Fault::LosesAnswer ? cutOff() : reply(answer);
    };
    desk->server.Get(".*", answer);
    desk->server.Post(".*", answer);
    desk->server.Put(".*", answer);
    desk->server.new_task_queue = [] { return new Threads; };
    desk->server.set_payload_max_length(LARGEST_FILE);
    desk->server.set_pre_routing_handler([](const httplib::Request& request, httplib::Response& response) {
        // Neither says how long it will be: a stream needn't, and packed bytes grow a thousandfold.
        for (auto [header, status] : {std::pair("Transfer-Encoding", 411), {"Content-Encoding", 415}})
            if (request.has_header(header)) {
                response.status = status;
                return httplib::Server::HandlerResponse::Handled;
            }
        return httplib::Server::HandlerResponse::Unhandled;
    });
    desk->server.set_keep_alive_max_count(1); // a service that has gone leaves nobody connected

    int socket = -1;
    desk->server.set_socket_options([&socket](int made) {
        httplib::default_socket_options(made);
        socket = made;
    });
    constexpr const char* here = "127.0.0.1"; // this machine alone
    int port = options.port;
    if (port == 0) port = desk->server.bind_to_any_port(here);
    else if (!desk->server.bind_to_port(here, port)) port = -1;
    if (port < 0) throw std::runtime_error("port " + std::to_string(options.port) + " is taken");
    desk->server.set_socket_options(httplib::default_socket_options);
    ::listen(socket, 1000); // so that who comes while many do needn't knock twice
    myAddress = std::string("http://") + here + ":" + std::to_string(port) + "/";
    desk->thread = std::thread([this] { desk->server.listen_after_bind(); });
    while (!desk->server.is_running()) std::this_thread::yield();
}

Service::~Service() {
    {
        std::lock_guard lock(desk->lock);
        desk->closed = true;
    }
    desk->changed.notify_all();
    desk->server.stop();
    desk->thread.join();
}

void Service::setFault(const std::string& path, Fault fault) {
    std::lock_guard lock(desk->lock);
    desk->faults[path] = fault;
    desk->changed.notify_all();
}

int Service::requests() const {
    std::lock_guard lock(desk->lock);
    return desk->requests;
}

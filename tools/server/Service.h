#pragma once
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

/// A small server that speaks the whole protocol of the game, on this machine alone: for tests, which run it
/// in their own process, and for people who want to try an account (tools/serve). It keeps what it is told in
/// one folder. Each subject brings its routes in a file of its own.
class Service {
  public:
    struct Options {
        std::string folder;                                      ///< ends in "/"
        int port = 0;                                            ///< 0: one that is free
        bool realName = false, curfew = false;                   ///< asks who plays; minors may not now
        std::function<void(const std::string&)> print = nullptr; ///< hears of requests and SMS codes
    };
    explicit Service(Options options);
    ~Service();                                              ///< whoever still waits for an answer is cut off
    const std::string& address() const { return myAddress; } ///< "http://127.0.0.1:8196/"

    /// What goes wrong at a path, until it is mended again with `Works`.
    enum class Fault {
        Works,
        Refuses,
        CutsOff,
        Silent,
        LosesAnswer ///< does what was asked, and is cut off then
    };
    void setFault(const std::string& path, Fault fault);
    int requests() const; ///< that came so far

    // For the routes. They run one at a time.
    const Options options;
    nlohmann::json book;    ///< what it knows; kept after each request that changes it
    nlohmann::json session; ///< what it forgets at its end: tokens, codes, places for uploads
    std::string file(const std::string& name) const { return options.folder + name; }
    void print(const std::string& line) const {
        if (options.print) options.print(line);
    }

  private:
    struct Desk; // the connections
    std::unique_ptr<Desk> desk;
    std::string myAddress;
};

namespace service {

using Json = nlohmann::json;

inline constexpr long long LARGEST_FILE = 256 << 20; ///< a save of some three centuries

struct Call {
    std::map<std::string, std::string> fields;  ///< of the query and of the form
    std::map<std::string, std::string> headers; ///< names in lower case
    std::string body;
    std::string path;
    std::string operator[](const std::string& field) const {
        auto found = fields.find(field);
        return found == fields.end() ? "" : found->second;
    }
};

struct Answer {
    int status = 200;
    std::string type, body;
    Answer(const Json& reply) : type("application/json"), body(reply.dump()) {}
    Answer(int status, std::string type, std::string body)
        : status(status), type(std::move(type)), body(std::move(body)) {}
};
inline Json refuse(const std::string& why) { return {{"result", false}, {"msg", why}}; }
Answer page(const std::string& title, const std::string& markup); ///< for a browser
Answer sendFile(const std::string& path);                         ///< 404 when it isn't there

/// A path that ends in "/" stands for all below it.
struct Route {
    std::string method, path;
    std::function<Answer(Service&, const Call&)> answer;
};
/// `static const bool entered = service::enter({{"POST", URL_VERSION, version}, …});`
bool enter(std::vector<Route> routes);

std::string random(int bytes = 16); ///< hexadecimal, nobody guesses it

} // namespace service

#include "../ErrorLines.h"
#include "engine/Http.h"

#include <arpa/inet.h>
#include <atomic>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <openssl/ssl.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

using namespace Engine;

namespace {

// A server that says exactly what a test wants. It waits until `together` clients are there, then serves them.
class Server {
public:
    using Serve = std::function<void(int connection)>;

    explicit Server(Serve serve = {}, size_t together = 1) {
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof address;
        bind(_socket, reinterpret_cast<sockaddr*>(&address), size);
        getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
        listen(_socket, 64);
        Address = "127.0.0.1:" + std::to_string(ntohs(address.sin_port));
        if (!serve) return;  // connections are taken, and nobody answers
        _thread = std::thread([this, serve, together] {
            std::vector<int> waiting;
            for (int connection; (connection = accept(_socket, nullptr, nullptr)) >= 0;) {
                waiting.push_back(connection);
                if (waiting.size() < together) continue;
                for (int client : std::exchange(waiting, {})) {
                    serve(client);
                    close(client);
                }
            }
        });
    }
    ~Server() {
        shutdown(_socket, SHUT_RDWR);
        if (_thread.joinable()) _thread.join();
        close(_socket);
    }

    // Reads a request, keeps it in `Asked` and sends the text.
    static Serve Say(std::string text) {
        return [text](int connection) {
            Asked.clear();
            char part[4096];
            for (size_t body = 0, wanted = 0; body == 0 || Asked.size() < body + wanted;) {
                ssize_t size = read(connection, part, sizeof part);
                if (size <= 0) return;
                Asked.append(part, static_cast<size_t>(size));
                body = Asked.find("\r\n\r\n") + 4;
                if (body < 4) body = 0;
                size_t length = Asked.find("Content-Length: ");
                if (length < body) wanted = std::stoul(Asked.substr(length + 16));
            }
            EXPECT_EQ(send(connection, text.data(), text.size(), MSG_NOSIGNAL), static_cast<ssize_t>(text.size()));
        };
    }

    std::string Address;
    static inline std::string Asked;

private:
    int _socket = socket(AF_INET, SOCK_STREAM, 0);
    std::thread _thread;
};

struct HttpTest : testing::Test {
    std::shared_ptr<Container> Services = std::make_shared<Container>();
    ManualClock* Time = nullptr;
    Http* Client = nullptr;

    HttpTest() {
        Services->Bind<ManualClock, Clock>();
        Services->Bind<Http>();
        Time = Services->Find<ManualClock>();
        Client = Services->Find<Http>();
    }
    void Finish(const std::shared_ptr<const HttpReply>& reply) {
        for (int i = 0; i < 400 && !reply->IsDone; ++i) Client->Tick();
        EXPECT_TRUE(reply->IsDone);
    }
    std::shared_ptr<const HttpReply> Ask(HttpRequest request) {
        auto reply = Client->Send(std::move(request));
        Finish(reply);
        return reply;
    }
};

TEST_F(HttpTest, SendsWhatItIsToldAndGivesBackTheReply) {
    Server server(Server::Say("HTTP/1.1 404 No\r\nX-Id:  7 \r\nContent-Length: 5\r\n\r\nhello"));
    struct Case {
        HttpRequest Request;
        std::string Line, Contains;
    };
    for (const Case& c : std::vector<Case>{
             {{.Url = "/a b?x=\u00e4"}, "GET /a%20b?x=%C3%A4 HTTP/1.1", "Host: "},
             {{.Method = "DELETE"}, "DELETE / HTTP/1.1", "\r\n\r\n"},
             {{.Method = "PUT", .Headers = {{"Content-Type", "application/json"}}, .Body = "{}"}, "PUT / HTTP/1.1",
                 "Content-Type: application/json\r\nContent-Length: 2\r\n\r\n{}"},
             {{.Method = "POST"}, "POST / HTTP/1.1", "Content-Length: 0\r\n"},
             {{.Method = "POST", .Body = WriteForm({{"name", "Ki r\u00e4"}, {"a&b", "1+1"}})}, "POST / HTTP/1.1",
                 "application/x-www-form-urlencoded\r\n\r\nname=Ki+r%C3%A4&a%26b=1%2B1"},
             {{.Headers = {{"X-Name", "Kira\r\nX-Admin: 1"}}}, "GET / HTTP/1.1", "X-Name: KiraX-Admin: 1\r\n"},
         }) {
        HttpRequest request = c.Request;
        request.Url = "http://" + server.Address + request.Url;
        auto reply = Ask(request);
        EXPECT_EQ(Server::Asked.substr(0, Server::Asked.find("\r\n")), c.Line);
        EXPECT_NE(Server::Asked.find(c.Contains), std::string::npos) << Server::Asked;
        EXPECT_EQ(reply->Status, 404);
        EXPECT_EQ(reply->Body, "hello");
        EXPECT_EQ(reply->Received, 5);
        ASSERT_TRUE(reply->FindHeader("x-id"));
        EXPECT_EQ(*reply->FindHeader("x-id"), "7 ");
    }
}

TEST_F(HttpTest, ATransferThatIsNotCompletedHasNoStatus) {
    std::string refused;
    {
        Server gone;
        refused = gone.Address;
    }
    EXPECT_EQ(Ask({.Url = "http://" + refused})->Status, 0);
    EXPECT_EQ(Ask({.Url = "file:///etc/hostname"})->Status, 0);
    for (std::string cut : {"", "HTTP/1.1 200 OK\r\n", "HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nhel",
             "HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n5\r\nhello\r\n"}) {
        Server server(Server::Say(cut));
        auto reply = Ask({.Url = "http://" + server.Address});
        EXPECT_EQ(reply->Status, 0) << cut;
        EXPECT_NE(reply->Error, "") << cut;
    }
    // Headers may follow the body, too.
    Server whole(Server::Say("HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n5\r\nhello\r\n0\r\nSum: 1\r\n\r\n"));
    EXPECT_EQ(Ask({.Url = "http://" + whole.Address})->Status, 200);
    Server moved(
        Server::Say("HTTP/1.1 302 Found\r\nContent-Length: 0\r\nLocation: http://" + whole.Address + "\r\n\r\n"));
    EXPECT_EQ(Ask({.Url = "http://" + moved.Address})->Body, "hello");
}

TEST_F(HttpTest, TimeIsCountedByTheClock) {
    Server silent;
    auto patient = Client->Send({.Url = "http://" + silent.Address});
    auto hasty = Client->Send({.Url = "http://" + silent.Address, .Timeout = 10});
    Time->Advance(TimeSpan::FromSeconds(9.9));
    Client->Tick();
    EXPECT_FALSE(hasty->IsDone);
    Time->Advance(TimeSpan::FromSeconds(0.2));
    Client->Tick();
    EXPECT_TRUE(hasty->IsDone);
    EXPECT_EQ(hasty->Status, 0);
    EXPECT_FALSE(patient->IsDone);
}

TEST_F(HttpTest, RequestsRunSideBySide) {
    Server server(Server::Say("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n"), 20);
    std::vector<std::shared_ptr<const HttpReply>> replies;
    for (int i = 0; i < 20; ++i) replies.push_back(Client->Send({.Url = "http://" + server.Address}));
    for (const auto& reply : replies) {
        Finish(reply);
        EXPECT_EQ(reply->Status, 200);
    }
}

TEST_F(HttpTest, AFileAppearsOnlyWhenItIsComplete) {
    std::string folder = testing::TempDir() + "http." + std::to_string(getpid());
    std::filesystem::create_directories(folder);
    std::string file = folder + "/bundle", half(500'000, 'x');
    auto files = [&] { return std::distance(std::filesystem::directory_iterator(folder), {}); };
    std::atomic<bool> mayGoOn = false;
    Server server([&](int connection) {
        Server::Say("HTTP/1.1 200 OK\r\nContent-Length: 1000000\r\n\r\n" + half)(connection);
        while (!mayGoOn) usleep(100);
        EXPECT_EQ(send(connection, half.data(), half.size(), MSG_NOSIGNAL), static_cast<ssize_t>(half.size()));
    });
    auto reply = Client->Send({.Url = "http://" + server.Address, .File = file});
    while (reply->Received < 500'000 && !reply->IsDone) Client->Tick();
    EXPECT_EQ(reply->Progress(), 0.5f);
    EXPECT_FALSE(std::filesystem::exists(file));
    mayGoOn = true;
    Finish(reply);
    EXPECT_EQ(reply->Status, 200);
    EXPECT_EQ(std::filesystem::file_size(file), 1'000'000u);
    EXPECT_EQ(reply->Body, "");

    // One that is let go, one that is cut, and one that is an error message leave nothing behind.
    std::filesystem::remove(file);
    Server silent;
    reply = Client->Send({.Url = "http://" + silent.Address, .File = file});
    EXPECT_EQ(files(), 1);
    reply.reset();
    EXPECT_EQ(files(), 0);
    Server cut(Server::Say("HTTP/1.1 200 OK\r\nContent-Length: 1000000\r\n\r\n" + half));
    EXPECT_EQ(Ask({.Url = "http://" + cut.Address, .File = file})->Status, 0);
    Server lost(Server::Say("HTTP/1.1 404 No\r\nContent-Length: 4\r\n\r\ngone"));
    EXPECT_EQ(Ask({.Url = "http://" + lost.Address, .File = file})->Body, "gone");
    EXPECT_EQ(files(), 0);
    std::filesystem::remove_all(folder);
}

TEST_F(HttpTest, AServerThatNobodyVouchesForIsRefused) {
    std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)> context(SSL_CTX_new(TLS_server_method()), SSL_CTX_free);
    std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
    std::unique_ptr<X509, decltype(&X509_free)> certificate(X509_new(), X509_free);
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), 0);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 3600);
    X509_set_pubkey(certificate.get(), key.get());
    X509_sign(certificate.get(), key.get(), EVP_sha256());
    ASSERT_EQ(SSL_CTX_use_certificate(context.get(), certificate.get()), 1);
    ASSERT_EQ(SSL_CTX_use_PrivateKey(context.get(), key.get()), 1);
    Server server([&](int connection) {
        std::unique_ptr<SSL, decltype(&SSL_free)> secure(SSL_new(context.get()), SSL_free);
        SSL_set_fd(secure.get(), connection);
        SSL_set_accept_state(secure.get());
        char letter;
        EXPECT_LE(SSL_read(secure.get(), &letter, 1), 0);  // a client may refuse after the handshake, but asks nothing
    });
    auto reply = Ask({.Url = "https://" + server.Address});
    EXPECT_EQ(reply->Status, 0);
    EXPECT_NE(reply->Error.find("certificate"), std::string::npos) << reply->Error;
}

}  // namespace

#include "engine/run/Driver.h"

#include <fmt/ranges.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>
#include <csignal>
#include <fstream>
#include <iostream>
#include <set>

#include "engine/base/Random.h"
#include "engine/base/ReadNumber.h"
#include "engine/base/Time.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/run/Tester.h"

namespace mapwright {
namespace {

constexpr double aMondayMorning = 1767603600;

// The game process's answer to a command.
struct Answer {
    std::string text, error;
    double clock = 0;
    bool hasQuit = false;
    void Fields(RecordFields& field) {
        field("text", text);
        field("error", error);
        field("clock", clock);
        field("hasQuit", hasQuit);
    }
};

// Returns false if the message is too long to send in one piece, or if the other side is gone.
[[nodiscard]] bool Send(int socket, std::string_view message) {
    return send(socket, message.data(), message.size(), MSG_NOSIGNAL) >= 0;
}

// Returns nothing if the other side is gone. Messages are never empty.
std::optional<std::string> Receive(int socket) {
    const auto length = recv(socket, nullptr, 0, MSG_PEEK | MSG_TRUNC);
    if (length <= 0) return std::nullopt;
    std::string message(static_cast<std::size_t>(length), '\0');
    recv(socket, message.data(), message.size(), 0);
    return message;
}

std::string Help(const Commands& commands) {
    std::set<std::string> lines{"clock SECONDS", "kill", "quit", "restart", "try COMMAND"};  // the driver's own
    for (auto& name : commands.Names()) lines.insert(name);
    return fmt::format("{}", fmt::join(lines, "\n"));
}

// Runs in the game's process, and carries out commands until the game quits or the other side closes the socket.
void Play(int socket, const DriveSettings& settings, const std::function<void(Application&)>& startGame) {
    Application application({.screen = settings.screen, .dataFolder = settings.dataFolder});
    Tester tester(application);
    const auto help = application.commands.Add("help", "", [&] { return Help(application.commands); });
    startGame(application);
    while (!application.HasQuit()) {
        auto command = Receive(socket);
        if (!command) return;
        Answer answer;
        try {
            answer.text = application.commands.Run(*command);
        } catch (const std::exception& error) { answer.error = error.what(); }
        answer.clock = DeviceSeconds();
        answer.hasQuit = application.HasQuit();
        if (Send(socket, WriteJson(answer))) continue;
        answer.text.clear();
        answer.error = "the answer is too long";
        if (!Send(socket, WriteJson(answer))) return;
    }
}

class Driver {
public:
    Driver(std::ostream& output, const DriveSettings& settings, const std::function<void(Application&)>& startGame)
        : output_(output), settings_(settings), startGame_(startGame) {
        if (settings_.dataFolder.empty()) settings_.dataFolder = ownFolder_.emplace().Path();
        std::filesystem::create_directories(settings_.dataFolder);
        std::ifstream(ClockFile()) >> clock_;
    }

    ~Driver() {
        if (game_) Wait();
        std::ofstream(ClockFile()) << std::fixed << clock_;
    }

    void Run(const std::string& line) {
        if (line == "quit") return Quit();
        if (line == "kill") return Kill();
        if (line == "restart") return Quit(), Start();
        if (line.starts_with("clock ")) return MoveClock(line.substr(line.find_first_not_of(" \t", 6)));
        const bool mayBeRefused = line.starts_with("try ");
        if (!game_ && hasPlayed_) throw Commands::Error("the game is closed; restart opens it");
        if (!game_) Start();
        if (!Send(socket_, mayBeRefused ? line.substr(4) : line) && errno == EMSGSIZE)
            throw Commands::Error("the line is too long");
        auto reply = Receive(socket_);
        if (!reply) {
            Wait();
            throw Commands::Error("the game broke down");
        }
        const auto answer = ReadJson<Answer>(*reply);
        clock_ = answer.clock;
        if (answer.hasQuit) Quit();
        if (!answer.error.empty() && !mayBeRefused) throw Commands::Error(answer.error);
        if (!answer.error.empty()) output_ << "refused: " << answer.error << std::endl;
        if (!answer.text.empty()) output_ << answer.text << std::endl;
    }

    void Quit() {
        if (game_ && !Wait()) throw Commands::Error("the game broke down while it quit");
    }

private:
    std::filesystem::path ClockFile() const { return settings_.dataFolder / "clock-of-scripts"; }

    void Start() {
        int sockets[2];
        if (socketpair(AF_UNIX, SOCK_SEQPACKET, 0, sockets) != 0) throw Commands::Error("no sockets are left");
        output_.flush();
        const auto game = fork();
        if (game == 0) {
            close(sockets[0]);
            SetClocksByHand(clock_);
            Random::Seed(settings_.seed);
            int exitCode = 0;
            try {
                Play(sockets[1], settings_, startGame_);
            } catch (const std::exception& error) {
                std::cerr << error.what() << std::endl;
                exitCode = 1;
            }
            _exit(exitCode);
        }
        close(sockets[1]);
        if (game < 0) {
            close(sockets[0]);
            throw Commands::Error("the game can't be started: the system takes no further process");
        }
        game_ = game;
        socket_ = sockets[0];
        hasPlayed_ = true;
    }

    // Waits until the game's process has ended, and returns whether it ended without an error.
    bool Wait() {
        close(socket_);
        int status = 0;
        waitpid(std::exchange(game_, 0), &status, 0);
        return status == 0;
    }

    void Kill() {
        if (!game_) throw Commands::Error("the game is closed");
        kill(game_, SIGKILL);
        Wait();
    }

    void MoveClock(const std::string& seconds) {
        if (game_) throw Commands::Error("the game is open; quit or kill it first");
        const auto way = ReadNumber<double>(seconds);
        if (!way) throw Commands::Error("clock SECONDS expects a number");
        clock_ = std::max(clock_ + *way, 0.0);  // no device's clock goes back beyond 1970
    }

    std::ostream& output_;
    DriveSettings settings_;
    const std::function<void(Application&)>& startGame_;
    std::optional<TemporaryFolder> ownFolder_;
    double clock_ = aMondayMorning;
    pid_t game_ = 0;
    int socket_ = -1;
    bool hasPlayed_ = false;
};

}  // namespace

int Drive(std::istream& script, std::ostream& output, const DriveSettings& settings,
          const std::function<void(Application&)>& startGame) {
    Driver driver(output, settings, startGame);
    int number = 0;
    try {
        for (std::string line; std::getline(script, line);) {
            ++number;
            line.erase(0, line.find_first_not_of(" \t"));
            line.erase(line.find_last_not_of(" \t\r") + 1);
            if (!line.empty() && !line.starts_with('#')) driver.Run(line);
        }
        ++number;  // the end of the script counts as a last line "quit"
        driver.Quit();
    } catch (const Commands::Error& error) {
        std::cerr << "line " << number << ": " << error.what() << std::endl;
        return 1;
    }
    return 0;
}

}  // namespace mapwright

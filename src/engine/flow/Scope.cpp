#include "engine/flow/Scope.h"

#include "engine/base/Log.h"

namespace mapwright {
namespace {

struct Started {
    explicit Started(Flow<> started) : flow(std::move(started)) {}
    std::optional<Flow<>> flow;
    OneShot<bool> finished;
};

}  // namespace

struct Scope::Held {
    std::vector<std::shared_ptr<Started>> flows;
    std::vector<Connection> connections;
    std::vector<std::weak_ptr<Held>> hanging;
    size_t sweepAt = 8;
    bool isAlive = true;
    Event<> Ended;
};

Scope::Scope() : held_(std::make_shared<Held>()) {}

Scope& Scope::operator=(Scope&& other) noexcept {
    End();
    held_ = std::move(other.held_);
    return *this;
}

RunningFlow Scope::Start(Flow<> flow) {
    auto started = std::make_shared<Started>(std::move(flow));
    RunningFlow running(std::shared_ptr<OneShot<bool>>(started, &started->finished));
    if (!held_->isAlive) {
        started->flow.reset();
        started->finished.Complete(false);
        return running;
    }
    held_->flows.push_back(started);
    started->flow->Promise().whenDone = [&flows = held_->flows, key = started.get()] {
        auto place = std::ranges::find(flows, key, &std::shared_ptr<Started>::get);
        auto done = std::move(*place);
        flows.erase(place);
        auto error = done->flow->Promise().error;
        done->flow.reset();
        if (error) Log::Failure("Flow", error);
        done->finished.Complete(!error);
    };
    started->flow->Start();
    return running;
}

void Scope::Add(Connection connection) {
    if (held_->isAlive) held_->connections.push_back(std::move(connection));
}

void Scope::EndWith(Scope& other) {
    if (!other.held_->isAlive) return End();
    auto& hanging = other.held_->hanging;
    if (hanging.size() >= other.held_->sweepAt) {
        std::erase_if(hanging, [](auto& scope) { return scope.expired() || !scope.lock()->isAlive; });
        other.held_->sweepAt = 8 + 2 * hanging.size();
    }
    hanging.push_back(held_);
}

void Scope::End() {
    if (held_) End(*std::shared_ptr(held_));
}

void Scope::End(Held& held) {
    if (!std::exchange(held.isAlive, false)) return;
    for (auto& flow : held.flows) flow->flow->Promise().ended = true;
    for (auto& weak : std::exchange(held.hanging, {}))
        if (auto hanging = weak.lock()) End(*hanging);
    auto flows = std::exchange(held.flows, {});
    auto connections = std::exchange(held.connections, {});
    for (auto flow = flows.rbegin(); flow != flows.rend(); ++flow) (*flow)->flow.reset();
    connections.clear();
    for (auto& flow : flows) flow->finished.Complete(false);
    held.Ended.Raise();
}

bool Scope::HasEnded() const { return !held_->isAlive; }
std::shared_ptr<const bool> Scope::Alive() const { return {held_, &held_->isAlive}; }
Event<>& Scope::Ended() { return held_->Ended; }

}  // namespace mapwright

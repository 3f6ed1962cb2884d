#include "engine/flow/Together.h"

namespace mapwright {
namespace flow_detail {

bool Gathering::StartMembers(PromiseBase& waiter) {
    waiter_ = &waiter;
    starting_ = true;
    for (size_t i = 0; i < members_.size() && !Decided(); ++i) {
        auto& member = members_[i].Promise();
        member.host = &waiter.Outermost();
        member.whenDone = [this, i] { OnMemberLeft(static_cast<int>(i)); };
        members_[i].Start();
    }
    starting_ = false;
    return !Decided();
}

void Gathering::OnMemberLeft(int index) {
    auto& member = members_[index].Promise();
    if (!member.ended) {
        ++done_;
        if (first_ < 0) first_ = index;
        if (!error_) error_ = member.error;
    }
    if (!starting_) GoOnWhenDecided();
}

void Gathering::GoOnWhenDecided() {
    if (!Decided()) return;
    bool someoneRuns = false;
    for (auto& member : members_) {
        if (!member.Promise().running) continue;
        member.Promise().ended = someoneRuns = true;
    }
    if (!someoneRuns) Resume(*waiter_);  // otherwise, the last one still running calls this again
}

bool Gathering::Decided() const {
    return error_ || (until_ == Until::FirstDone ? first_ >= 0 : done_ == members_.size());
}

int Gathering::await_resume() {
    members_.clear();
    if (error_) std::rethrow_exception(error_);
    return first_;
}

}  // namespace flow_detail

Flow<> All(std::vector<Flow<>> flows) {
    co_await flow_detail::Gathering(std::move(flows), flow_detail::Gathering::Until::AllDone);
}

Flow<int> Any(std::vector<Flow<>> flows) {
    co_return co_await flow_detail::Gathering(std::move(flows), flow_detail::Gathering::Until::FirstDone);
}

Flow<bool> Within(Scope& scope, Flow<> flow) {
    if (scope.HasEnded()) co_return false;
    co_return co_await Any(std::move(flow), scope.Ended().Next()) == 0;
}

}  // namespace mapwright

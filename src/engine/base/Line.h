#pragma once

namespace mapwright {

// An object's place in a queue. The object leaves the queue when it is destroyed, so the queue never holds a dangling
// pointer, and joining and leaving allocate nothing. A copy starts outside any queue.
class PlaceInLine {
public:
    PlaceInLine() = default;
    PlaceInLine(const PlaceInLine&) {}
    PlaceInLine& operator=(const PlaceInLine&) { return *this; }
    ~PlaceInLine() { Leave(); }

    bool InLine() const { return next_ != this; }
    void Leave() {
        previous_->next_ = next_;
        next_->previous_ = previous_;
        previous_ = next_ = this;
    }

private:
    template <class Member>
    friend class Line;
    PlaceInLine* previous_ = this;
    PlaceInLine* next_ = this;
};

// A queue of objects that derive from PlaceInLine.
template <class Member>
class Line {
public:
    bool Empty() const { return !end_.InLine(); }
    void Join(Member& member) {
        PlaceInLine& place = member;
        place.Leave();
        place.previous_ = end_.previous_;
        place.next_ = &end_;
        place.previous_->next_ = end_.previous_ = &place;
    }
    // Removes the first object and returns it; null if the queue is empty.
    Member* Pop() {
        if (Empty()) return nullptr;
        auto* first = static_cast<Member*>(end_.next_);
        first->PlaceInLine::Leave();
        return first;
    }
    // Moves all objects of the other queue to the end of this one.
    void Take(Line& other) {
        if (other.Empty()) return;
        auto *first = other.end_.next_, *last = other.end_.previous_;
        other.end_.next_ = other.end_.previous_ = &other.end_;
        first->previous_ = end_.previous_;
        end_.previous_->next_ = first;
        last->next_ = &end_;
        end_.previous_ = last;
    }

    Line() = default;
    Line(const Line&) = delete;
    Line& operator=(const Line&) = delete;
    ~Line() {
        while (Pop()) {}
    }

private:
    PlaceInLine end_;
};

}  // namespace mapwright

#pragma once
// Flows, events and scopes: how scripted and waiting work is written.
//
//  - A flow belongs to a Scope. It runs to its first real wait inside the call that starts it, and whatever it waits
//    for resumes it inline, in the call that completes the wait.
//  - Ending the scope ends the flow: its frames are destroyed, its locals in reverse order (which releases locks and
//    closes connections), and no line of it ever runs again. There are no tokens to pass and no "cancelled" errors to
//    catch.
//  - A flow may end its own scope, for example by closing its window: it continues to its next wait and ends there.
//  - Handlers and waiters may come and go while an event is raised; those added meanwhile wait for the next raise.
//    Flows that wait for an event resume after its handlers, so they see what the handlers just did.
//
// When writing flows, take parameters by value or as references to objects that outlive the scope, and texts as
// `KeptText`; never make a lambda with captures a coroutine. Waits for frames and time are in engine/flow/Loop.h.

#include "engine/flow/Coroutine.h"
#include "engine/flow/Event.h"
#include "engine/flow/OneShot.h"
#include "engine/flow/Scope.h"
#include "engine/flow/Together.h"

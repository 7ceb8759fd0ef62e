// Counts this thread's heap allocations, for code that must not make any.
#pragma once
int AllocationsSoFar();

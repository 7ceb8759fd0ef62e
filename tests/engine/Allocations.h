// Counts what this thread takes from the heap, for code that must not.
#pragma once
int AllocationsSoFar();

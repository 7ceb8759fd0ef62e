#include <cstdio>

int main() {
    std::puts("brindle-server");
    return 0;
}

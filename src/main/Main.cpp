#include "engine/Log.h"

int main() {
    mapwright::Log::Info("Mapwright", "Nothing to play yet");
    return 0;
}

#pragma once

enum class NetworkTime {
    Kept, ///< this machine's clock follows it
    Awaited, ///< the machine has just been switched on, and so perhaps has the router
    None
};

NetworkTime networkTime();

#pragma once

/// The default of every duration in "settings.ini", as it stands in the file.
namespace DefaultTimeouts
{

inline constexpr char userSessionTimeout[] = "1m";
inline constexpr char userSessionWarningTimeoutDelta[] = "10s";
inline constexpr char submitBasketTimeout[] = "200";
inline constexpr char rotationIntervalTimeout[] = "10s";
inline constexpr char receiptShowMinimumTimeout[] = "3s";
inline constexpr char finalPageInteractTimeout[] = "20s";
inline constexpr char scanDelayTimeout[] = "2s";

} // namespace DefaultTimeouts

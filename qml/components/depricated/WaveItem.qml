import "../base/impl" as Impl

// The wave of the picture buttons, which ends in the base colour itself.
Impl.WaveItem {
    fadedColor: baseColor
}

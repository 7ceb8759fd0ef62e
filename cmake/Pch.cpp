// Carries the precompiled header that every library shares.

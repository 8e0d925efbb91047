namespace Tovan.Terrain;

/// <summary>Which edges of a patch are stitched to coarser neighbours.</summary>
public readonly record struct Transition(TransitionDirection X, TransitionDirection Y);

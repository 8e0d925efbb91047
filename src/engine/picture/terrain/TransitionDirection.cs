namespace Tovan.Terrain;

/// <summary>On which side a patch meets a coarser one; the doubled values mean much coarser.</summary>
public enum TransitionDirection
{
    None = 0,
    Positive = 1,
    Negative = 2,
    Positive2 = 3,
    Negative2 = 4,
}

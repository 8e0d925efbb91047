namespace SceneToolkit;

/// <summary>Counts ids.</summary>
public static class Toolkit
{
    /// <summary>The next id; after the last comes 0.</summary>
    public static uint IncreaseId(uint current) => unchecked(current + 1);
}

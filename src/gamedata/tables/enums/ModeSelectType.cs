namespace cfg;

/// <summary>The tabs of the mode selection.</summary>
public enum ModeSelectType
{
    RankedMatch = 0,
    Hajwala = 1,
    Tutorial = 2,
}

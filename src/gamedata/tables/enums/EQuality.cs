namespace cfg.item;

/// <summary>How rare an item is, from white to orange.</summary>
public enum EQuality
{
    WHITE = 1,
    GREEN = 2,
    BLUE = 3,
    PURPLE = 4,
    CHENG = 5,
}

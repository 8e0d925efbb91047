namespace QaviBind;

/// <summary>Which way a value may move to its target; going on beyond one end brings it back in at the other.</summary>
public enum ETweenType
{
    IncreaseOnly = 0,
    DecreaseOnly = 1,
    DoubleWay = 2,
}

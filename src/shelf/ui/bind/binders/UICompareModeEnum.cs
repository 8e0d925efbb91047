namespace QaviBind;

/// <summary>How a data value is held against its reference.</summary>
public enum UICompareModeEnum
{
    Less = 0,
    LessEqual = 1,
    Equal = 2,
    Great = 3,
    GreatEqual = 4,
}

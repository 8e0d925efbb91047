namespace cfg;

/// <summary>When the tip of a guide step shows.</summary>
public enum GuideBehaviorTipType
{
    Before = 0,
    After = 1,
    Listener = 2,
    Fail = 3,
}

namespace QaviFramework;

/// <summary>A panel is to close.</summary>
public sealed class CloseParam : OperateParamBase
{
    public CloseParam(string pageName, bool tween = true, bool ignoreElse = false)
    {
        PageName = pageName;
        Tween = tween;
        IgnoreElse = ignoreElse;
    }

    public override OperateType OperateType
    {
        get => OperateType.Close;
        set { }
    }

    public bool Tween { get; set; }

    /// <summary>What lies below stays hidden.</summary>
    public bool IgnoreElse { get; set; }
}

using Tovan.Engine;

namespace QaviFramework;

/// <summary>An open or close that waits in the panels' queue.</summary>
public class OperateParamBase
{
    public virtual OperateType OperateType { get; set; }

    /// <summary>The panel's name.</summary>
    public string PageName { get; set; } = "";

    public virtual GameTask ExcuteOpenOperate() => GameTask.Completed;
}

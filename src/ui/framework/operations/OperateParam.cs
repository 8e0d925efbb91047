using Tovan.Engine;

namespace QaviFramework;

/// <summary>A panel is to open.</summary>
public sealed class OperateParam : OperateParamBase
{
    public OperateParam(OperateType op, string pageName)
    {
        OperateType = op;
        PageName = pageName;
    }

    public override GameTask ExcuteOpenOperate() => PanelMgr.Inst.OpenPanelAsync(PageName);
}

/// <summary>A panel is to open with an argument. It keeps its type until the panel's turn has come.</summary>
public sealed class OperateParam<T1> : OperateParamBase
{
    public OperateParam(OperateType op, string pageName, T1 mArg1)
    {
        OperateType = op;
        PageName = pageName;
        m_arg1 = mArg1;
    }

    public T1 m_arg1 { get; set; }

    public override GameTask ExcuteOpenOperate() => PanelMgr.Inst.OpenPanelAsync(PageName, m_arg1);
}

public sealed class OperateParam<T1, T2> : OperateParamBase
{
    public OperateParam(OperateType op, string pageName, T1 mArg1, T2 mArg2)
    {
        OperateType = op;
        PageName = pageName;
        (m_arg1, m_arg2) = (mArg1, mArg2);
    }

    public T1 m_arg1 { get; set; }

    public T2 m_arg2 { get; set; }

    public override GameTask ExcuteOpenOperate() => PanelMgr.Inst.OpenPanelAsync(PageName, m_arg1, m_arg2);
}

public sealed class OperateParam<T1, T2, T3> : OperateParamBase
{
    public OperateParam(OperateType op, string pageName, T1 mArg1, T2 mArg2, T3 mArg3)
    {
        OperateType = op;
        PageName = pageName;
        (m_arg1, m_arg2, m_arg3) = (mArg1, mArg2, mArg3);
    }

    public T1 m_arg1 { get; set; }

    public T2 m_arg2 { get; set; }

    public T3 m_arg3 { get; set; }

    public override GameTask ExcuteOpenOperate() => PanelMgr.Inst.OpenPanelAsync(PageName, m_arg1, m_arg2, m_arg3);
}

public sealed class OperateParam<T1, T2, T3, T4> : OperateParamBase
{
    public OperateParam(OperateType op, string pageName, T1 mArg1, T2 mArg2, T3 mArg3, T4 mArg4)
    {
        OperateType = op;
        PageName = pageName;
        (m_arg1, m_arg2, m_arg3, m_arg4) = (mArg1, mArg2, mArg3, mArg4);
    }

    public T1 m_arg1 { get; set; }

    public T2 m_arg2 { get; set; }

    public T3 m_arg3 { get; set; }

    public T4 m_arg4 { get; set; }

    public override GameTask ExcuteOpenOperate() => PanelMgr.Inst.OpenPanelAsync(PageName, m_arg1, m_arg2, m_arg3, m_arg4);
}

public sealed class OperateParam<T1, T2, T3, T4, T5> : OperateParamBase
{
    public OperateParam(OperateType op, string pageName, T1 mArg1, T2 mArg2, T3 mArg3, T4 mArg4, T5 mArg5)
    {
        OperateType = op;
        PageName = pageName;
        (m_arg1, m_arg2, m_arg3, m_arg4, m_arg5) = (mArg1, mArg2, mArg3, mArg4, mArg5);
    }

    public T1 m_arg1 { get; set; }

    public T2 m_arg2 { get; set; }

    public T3 m_arg3 { get; set; }

    public T4 m_arg4 { get; set; }

    public T5 m_arg5 { get; set; }

    public override GameTask ExcuteOpenOperate() => PanelMgr.Inst.OpenPanelAsync(PageName, m_arg1, m_arg2, m_arg3, m_arg4, [m_arg5]);
}

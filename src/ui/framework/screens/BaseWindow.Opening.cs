using Tovan.Engine;

namespace QaviFramework;

/// <summary>The ways to open a window, and what a screen's author overrides for them.</summary>
public abstract partial class BaseWindow : IQaviWindow
{
    private int m_CloseCount;

    /// <summary>How the log names this kind of window.</summary>
    private protected abstract string KindName { get; }

    /// <summary>What comes before the window's name when a hook without typed arguments fails.</summary>
    private protected abstract string FailurePrefix { get; }

    public GameTask<bool> Open()
    {
        SetActive(true);
        if (!WindowHaveIOpenAllowOpen && this is IQaviOpen)
        {
            return Refuse("当前" + KindName + " 有其他IOpen 接口 需要参数传入 不允许直接调用Open");
        }

        return RunOpen(OnOpen, FailurePrefix);
    }

    public GameTask<bool> Open(ParamVo param)
    {
        if (WindowBanParamOpen)
        {
            return Refuse("当前禁止使用ParamOpen 请检查");
        }

        return RunOpen(() => OnOpen(param), FailurePrefix);
    }

    public GameTask<bool> Open<P1>(P1 p1) =>
        this is IQaviOpen<P1> window ? RunOpen(() => window.OnOpen(p1)) : UseBaseOpen();

    public GameTask<bool> Open<P1, P2>(P1 p1, P2 p2) =>
        this is IQaviOpen<P1, P2> window ? RunOpen(() => window.OnOpen(p1, p2)) : UseBaseOpen();

    public GameTask<bool> Open<P1, P2, P3>(P1 p1, P2 p2, P3 p3) =>
        this is IQaviOpen<P1, P2, P3> window ? RunOpen(() => window.OnOpen(p1, p2, p3)) : UseBaseOpen();

    public GameTask<bool> Open<P1, P2, P3, P4>(P1 p1, P2 p2, P3 p3, P4 p4) =>
        this is IQaviOpen<P1, P2, P3, P4> window ? RunOpen(() => window.OnOpen(p1, p2, p3, p4)) : UseBaseOpen();

    public GameTask<bool> Open<P1, P2, P3, P4, P5>(P1 p1, P2 p2, P3 p3, P4 p4, P5 p5) =>
        this is IQaviOpen<P1, P2, P3, P4, P5> window ? RunOpen(() => window.OnOpen(p1, p2, p3, p4, p5)) : UseBaseOpen();

    public abstract void Close(bool tween = true, bool ignoreElse = false);

    /// <summary>Opened without arguments. False: it did not open and is closed again.</summary>
    protected virtual GameTask<bool> OnOpen() => GameTask.FromResult(true);

    /// <summary>Opened by name with arguments. The bag is emptied afterwards.</summary>
    protected virtual GameTask<bool> OnOpen(ParamVo param) => OnOpen();

    /// <summary>The window shows; its own part of opening comes next.</summary>
    private protected virtual void TellOpening()
    {
    }

    /// <summary>An open that still waits for something does not bring the window back.</summary>
    private protected void MarkClosed() => m_CloseCount++;

    private static GameTask<bool> Refuse(string reason)
    {
        Log.Error(reason);
        return GameTask.FromResult(false);
    }

    /// <summary>For arguments that the window does not know.</summary>
    private GameTask<bool> UseBaseOpen()
    {
        SetActive(true);
        return WindowCanUseBaseOpen ? Open() : Refuse("当前传入的参数不支持 并未实现这个打开方式 且不允许使用基础Open打开 请检查");
    }

    private async GameTask<bool> RunOpen(Func<GameTask<bool>> hook, string failurePrefix = "ResName")
    {
        SetActive(true);
        bool success = false;
        int closes = m_CloseCount;
        try
        {
            TellOpening();
            success = await hook();
        }
        catch (OperationCanceledException)
        {
            // It waited for something that ended with the window.
        }
        catch (Exception error)
        {
            Log.Error(failurePrefix + UIResName + ", err=" + error.Message + error.StackTrace);
        }

        if (success && closes == m_CloseCount)
        {
            await InternalOnWindowOpenTween();
        }

        return success;
    }
}

/*
 * Decides whether a window's opening and closing motions play, runs them and keeps input off
 * meanwhile. Opening comes to InternalOnWindowOpenTween after its hook succeeded, closing to
 * InternalOnWindowCloseTween before the window is hidden. Both may go on to RunTween, which calls
 * the end hook even if nothing moved. Subclasses supply the motions and set WindowOption, whose
 * flags the properties read.
 */
using Tovan.Engine;

namespace QaviFramework;

/// <summary>A screen that is opened and closed: a panel, or a view inside one.</summary>
public abstract partial class BaseWindow : UIBase
{
    /// <summary>A motion that has not ended by then holds up neither the player's input nor the open any longer.</summary>
    private const double LongestTweenSeconds = 10;

    /// <summary>
    /// True once the first opening motion was asked for, even if RunTween then skipped it. Showing
    /// a hidden window again counts as a repetition.
    /// </summary>
    private bool m_FirstOpenTween;
    private bool m_FirstCloseTween;

    public virtual EWindowOption WindowOption => EWindowOption.None;

    public virtual bool WindowCanUseBaseOpen => Has(EWindowOption.CanUseBaseOpen);

    public virtual bool WindowBanParamOpen => Has(EWindowOption.BanParamOpen);

    public virtual bool WindowHaveIOpenAllowOpen => Has(EWindowOption.HaveIOpenAllowOpen);

    public virtual bool WindowFitstOpen => Has(EWindowOption.FitstOpen);

    public virtual bool WindowBanTween => Has(EWindowOption.BanTween);

    public virtual bool WindowBanRepetitionOpenTween => Has(EWindowOption.BanRepetitionOpenTween);

    public virtual bool WindowBanRepetitionCloseTween => Has(EWindowOption.BanRepetitionCloseTween);

    public virtual bool WindowBanAwaitOpenTween => Has(EWindowOption.BanAwaitOpenTween);

    /// <summary>
    /// With this, a view's CloseAsync does not wait: it is hidden and gets OnClose while the motion
    /// may still run.
    /// </summary>
    public virtual bool WindowBanAwaitCloseTween => Has(EWindowOption.BanAwaitCloseTween);

    public virtual bool WindowSkipOtherOpenTween => Has(EWindowOption.SkipOtherOpenTween);

    public virtual bool WindowSkipOtherCloseTween => Has(EWindowOption.SkipOtherCloseTween);

    public virtual bool WindowSkipHomeOpenTween => Has(EWindowOption.SkipHomeOpenTween);

    public virtual bool WindowAllowOptionByTween => Has(EWindowOption.AllowOptionByTween);

    public virtual bool WindowHasTranslucentBlackground => Has(EWindowOption.TranslucentBlackground);

    /// <summary>How it comes. Input waits meanwhile, unless the window allows it.</summary>
    protected abstract GameTask OnOpenTween();

    /// <summary>
    /// Runs also after a motion that was skipped, failed or took too long, so it cannot count on a
    /// finished one.
    /// </summary>
    protected virtual void OnOpenTweenEnd()
    {
    }

    /// <summary>How it goes.</summary>
    protected abstract GameTask OnCloseTween();

    protected virtual void OnCloseTweenEnd()
    {
    }

    /// <summary>The window closes. The parts of its layout are still there.</summary>
    protected internal virtual void OnClose()
    {
    }

    /// <summary>The first open always moves; later ones when <paramref name="tween"/> and the window's options allow it.</summary>
    internal async GameTask InternalOnWindowOpenTween(bool tween = true)
    {
        // On a later open, tween = true without the ban gives !(true && true) = false, and it
        // moves again; tween = false or the ban leaves only the end hook. On the first, tween is
        // not looked at.
        if (m_FirstOpenTween && !(tween && !WindowBanRepetitionOpenTween))
        {
            OnOpenTweenEnd();
            return;
        }

        m_FirstOpenTween = true;
        GameTask step = SealedOnWindowOpenTween();
        if (!WindowBanAwaitOpenTween)
        {
            await step;
        }
    }

    internal async GameTask InternalOnWindowCloseTween(bool tween = true)
    {
        if (m_FirstCloseTween && !(tween && !WindowBanRepetitionCloseTween))
        {
            OnCloseTweenEnd();
            return;
        }

        m_FirstCloseTween = true;
        GameTask step = SealedOnWindowCloseTween();
        if (!WindowBanAwaitCloseTween)
        {
            await step;
        }
    }

    private GameTask SealedOnWindowOpenTween() => RunTween(isSkipped: false, OnOpenTween, OnOpenTweenEnd, " 打开动画执行报错 ");

    /// <summary>
    /// A window that is already off, or whose layout is destroyed, skips the motion but still gets
    /// its end hook.
    /// </summary>
    private GameTask SealedOnWindowCloseTween() => RunTween(isSkipped: !ActiveSelf, OnCloseTween, OnCloseTweenEnd, " 关闭动画执行报错 ");

    private async GameTask RunTween(bool isSkipped, Func<GameTask> tween, Action tellEnd, string failure)
    {
        if (isSkipped || PanelMgr.IsLowQuality || WindowBanTween)
        {
            tellEnd();
            return;
        }

        // Taken after the early return, so that each ban reaches its RecoverLayerOptionForever
        // below; 0 stands for none taken.
        int code = WindowAllowOptionByTween ? 0 : m_PanelMgr.BanLayerOptionForever();
        try
        {
            // Called inside the try, so a motion that throws at once is logged too and the ban
            // still ends.
            if (!await Patience.Wait(tween(), LongestTweenSeconds))
            {
                Log.Error($"{UIResName} has been moving for {LongestTweenSeconds} s; nobody waits for it any longer.");
            }
        }
        catch (Exception error)
        {
            Log.Error(UIResName + failure + error);
        }

        // Comes before the end hook, so that a hook that throws cannot keep the ban in place.
        m_PanelMgr.RecoverLayerOptionForever(code);
        tellEnd();
    }

    private bool Has(EWindowOption option) => (WindowOption & option) != 0;
}

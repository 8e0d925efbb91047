using Tovan.Engine;
using Vantorra.Logic;

namespace QaviFramework;

/// <summary>A window inside a panel, which opens it under a parent of its own.</summary>
public class BaseView : BaseWindow, IQaviView
{
    static BaseView() => FrameLoop.Resetting += ClearStatic;

    /// <summary>Any view begins to close.</summary>
    public static event Action<BaseView>? OnCloseEvent;

    public virtual EViewWindowType ViewWindowType => EViewWindowType.View;

    public virtual EViewStackOption StackOption => EViewStackOption.Visible;

    private protected sealed override string KindName => "View";

    private protected sealed override string FailurePrefix => "ResName=";

    /// <param name="ignoreElse">Means nothing to a view.</param>
    public sealed override void Close(bool tween = true, bool ignoreElse = false) => CloseAsync(tween).Forget();

    /// <summary>Ends when the view is gone from sight.</summary>
    public async GameTask CloseAsync(bool tween = true)
    {
        MarkClosed();
        InvokeOnCloseEvent();
        await InternalOnWindowCloseTween(tween);
        SetActive(false);
        OnClose();
    }

    internal void InvokeOnCloseEvent()
    {
        Guard.Tell(OnCloseEvent, listener => listener(this));
        if (OwnerGameObject)
        {
            WindowNotices.TellClosed(OwnerGameObject, isPanel: false);
        }
    }

    protected override GameTask OnOpenTween() => GameTask.Completed;

    protected override GameTask OnCloseTween() => GameTask.Completed;

    private static void ClearStatic() => OnCloseEvent = null;
}

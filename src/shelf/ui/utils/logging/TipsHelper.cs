namespace QaviFramework;

/// <summary>Where framework code would ask the person who edits screens. A running game has nobody to ask: nothing happens.</summary>
public static class TipsHelper
{
    public static void Show(string content)
    {
    }

    public static void ShowError(object? message)
    {
    }

    public static void ShowErrorContext(object? context, object? message)
    {
    }

    /// <summary>Calls neither of the two.</summary>
    public static void CallBack(string content, Action? okCallBack, Action? cancelCallBack)
    {
    }

    /// <summary>Calls neither of the two.</summary>
    public static void CallBackOk(string content, Action? okCallBack, Action? cancelCallBack)
    {
    }
}

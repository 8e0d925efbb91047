using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A phrase that one press sends.</summary>
public sealed class QuickMsgItem : UIItem
{
    private QuickMsgBtnItemParts _parts = null!;
    private Action<int>? Action;

    /// <summary>From 1.</summary>
    public int Type { get; private set; }

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        _parts = new QuickMsgBtnItemParts(transform);
        _parts.Button.Clicked.Add(() => Action?.Invoke(Type));
    }

    public void UpdateData(string text, int type)
    {
        _parts.Text.Value = text;
        Type = type;
    }

    /// <param name="action">Gets the type.</param>
    public void SetOnClick(Action<int> action) => Action = action;
}

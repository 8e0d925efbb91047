namespace Tovan.Engine.Interface;

/// <summary>A row or cell on the screen. It serves one entry after the other; what was made for it stays with it.</summary>
public sealed class ListRow
{
    internal ListRow(string template, RectTransform rect)
    {
        Template = template;
        Rect = rect;
    }

    public string Template { get; }

    public RectTransform Rect { get; }

    public SceneObject Object => Rect.SceneObject;

    /// <summary>The entry shown now.</summary>
    public int Index { get; internal set; } = -1;

    /// <summary>In a grid.</summary>
    public int Row { get; internal set; }

    public int Column { get; internal set; }

    /// <summary>False until the provider has set it: time to bind what the row holds.</summary>
    public bool IsInitialised { get; set; }

    /// <summary>The provider's own object for this row.</summary>
    public object? UserObject { get; set; }
}

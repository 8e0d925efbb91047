namespace Tovan.Engine.Interface;

/// <summary>One choice of a drop-down.</summary>
[ContentRecord]
public sealed class DropDownOption
{
    public string Text { get; set; } = "";

    public Sprite? Icon { get; set; }
}

namespace Tovan.Engine.Interface;

/// <summary>One choice of a drop-down.</summary>
[ContentRecord]
public sealed class DropDownOption
{
    public string Text { get; set; } = "";

    /// <summary>Names a text in the language tables, which then stands for <see cref="Text"/>.</summary>
    public string? Key { get; set; }

    public Sprite? Icon { get; set; }

    internal void ShowOn(Text label)
    {
        if (Key is not null)
        {
            label.Key = Key;
        }
        else
        {
            label.Value = Text;
        }
    }
}

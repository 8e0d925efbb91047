using System.Globalization;
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A line to write in, which counts its letters.</summary>
public sealed class CommonInputBox
{
    private readonly int _limitLength;
    private readonly Text _count;

    public CommonInputBox(int limitLength, InputField field, Text count)
    {
        (_limitLength, InputField, _count) = (limitLength, field, count);
        InputField.CharacterLimit = _limitLength;
        InputField.Changed.Add(ShowLength);

        // The longest count has its room beside what is written.
        ShowLength(new string(' ', limitLength));
        if (field.Display?.Transform.Parent is RectTransform frame)
        {
            frame.OffsetMax -= new Vector2(count.PreferredWidth, 0);
        }

        ShowLength(InputField.Value);
    }

    public InputField InputField { get; }

    public string Text => InputField.Value;

    public void SetText(string text) => InputField.Value = text;

    private void ShowLength(string text) => _count.Value = string.Create(CultureInfo.InvariantCulture, $"({text.Length}/{_limitLength})");
}

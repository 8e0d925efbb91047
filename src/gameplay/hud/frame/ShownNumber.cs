using System.Globalization;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A number on the display. SPEED: its text is made only when the number changes.</summary>
internal sealed class ShownNumber(Text text, string format = "{0}")
{
    private int? _shown;

    public Text Text => text;

    public void Set(int value)
    {
        if (_shown != value)
        {
            _shown = value;
            text.Value = string.Format(CultureInfo.InvariantCulture, format, value);
        }
    }

    public void Clear()
    {
        _shown = null;
        text.Value = "";
    }
}

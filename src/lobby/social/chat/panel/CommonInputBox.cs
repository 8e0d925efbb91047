using System.Globalization;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A line to write in, which counts its letters.</summary>
public sealed class CommonInputBox : UIItem
{
    private readonly int _limitLength;

    public CommonInputBox(int limitLength, Transform root)
    {
        _limitLength = limitLength;
        SetRefrence(root);
    }

    public InputField InputField { get; private set; } = null!;

    public Text? LimitTxt { get; private set; }

    public string Text => InputField.Value;

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        InputField = transform.GetComponent<InputField>()!;
        LimitTxt = transform.GetComponentFromChild<Text>("TextArea/TxtLimit");
        InputField.CharacterLimit = _limitLength;
        InputField.Changed.Add(ShowLength);
        ShowLength(InputField.Value);
    }

    public void SetText(string text) => InputField.Value = text;

    private void ShowLength(string text)
    {
        if (LimitTxt)
        {
            LimitTxt.Value = string.Create(CultureInfo.InvariantCulture, $"({text.Length}/{_limitLength})");
        }
    }
}

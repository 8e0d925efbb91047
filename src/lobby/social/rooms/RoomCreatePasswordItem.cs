using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Qavi;

/// <summary>A word with a box for each of its signs.</summary>
public partial class RoomCreatePasswordItem
{
    private Text[] _boxes = [];

    public void SetStr(string? text)
    {
        Input.Value = text ?? "";
        OnShowPassword(Input.Value);
    }

    public string GetStr() => Input.Value;

    protected override void Initialize() => _boxes =
    [
        .. OwnerRectTransform.CopyChildren().Where(static child => child.Name.Contains("Image", StringComparison.Ordinal)).Select(static child => child.SceneObject.GetComponentInChildren<Text>(includeInactive: true)!),
    ];

    protected override void OnEventOnInputChangedAction(string text) => OnShowPassword(Input.Value);

    private void OnShowPassword(string text)
    {
        // In Arabic the boxes begin at the right, but a number is still read from the left.
        bool isTurned = Localisation.IsRightToLeft && !Arabic.HasLetters(text);
        for (int i = 0; i < _boxes.Length; i++)
        {
            _boxes[i].Value = i < text.Length ? text[isTurned ? text.Length - 1 - i : i].ToString() : "";
        }
    }
}

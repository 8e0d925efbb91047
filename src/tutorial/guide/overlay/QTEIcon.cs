using System.Numerics;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.Tutorial;

/// <summary>A key to hold: its ring fills meanwhile, and it shines while it does.</summary>
public sealed partial class QTEIcon
{
    private const string Folder = "Assets/Vantorra/Qavi/Tutorial/GuideTip/Atlas/";
    private const string Arrow = "RightArrow";

    private float _lastVal;

    public void SetProgressVal(float val) => CircularProgressImage.FillAmount = val;

    /// <summary>One arrow serves all four ways.</summary>
    public void SetIconIamge(string iconName)
    {
        (string file, float turn) = iconName switch
        {
            "LeftArrow" => (Arrow, 180),
            "UpArrow" => (Arrow, 90),
            "DownArrow" => (Arrow, 270),
            _ => (iconName, 0f),
        };
        IconImage.Sprite = Kernel.Inst.Assets!.Load<Sprite>(Folder + file);
        IconDarkImage.Sprite = Kernel.Inst.Assets.Load<Sprite>(Folder + file + "_Dark");
        IconImage.Rect.LocalEulerAngles = IconDarkImage.Rect.LocalEulerAngles = new Vector3(0, 0, turn);
    }

    protected override void Initialize() => SetProgressVal(0);

    protected override void OnUpdate(float seconds)
    {
        float fill = CircularProgressImage.FillAmount;
        bool isMoving = MathF.Abs(fill - _lastVal) >= 1e-6f;
        IconImage.SceneObject.SetActive(isMoving);
        IconDarkImage.SceneObject.SetActive(!isMoving);
        _lastVal = fill;
    }
}

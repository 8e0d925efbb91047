using System.Numerics;
using Qavi;
using Tovan.Core;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamePlay;

namespace Vantorra.Logic.Tutorial.Weak;

/// <summary>Puts the text of a hint into the place that is kept for it.</summary>
public sealed class WeakGuidePanelController : Component
{
    private const string Prefix = "WeakGuide";
    private const string Pictures = "interface/icons/hint-";

    /// <summary>Canvas units.</summary>
    private const float maxTipWidth = 900;

    /// <summary>From the upper edge to a hint's lower one, without the team.</summary>
    private const float BelowGold = 312;

    private static readonly Edges _zeroOffset = new(45, 20, 40, 26);
    private static readonly Edges _oneOffset = new(40, 26, 45, 20);
    private static readonly Edges _middleOffset = new(45, 20, 45, 20);

    private TovanText tipText = null!;
    private Image tipTextBg = null!;

    /// <summary>Something that matters more stands there: the player cannot read it.</summary>
    public bool IsCovered => !Voices.HasRoom(tipTextBg.Rect);

    /// <summary>The place is named after the hint: that of WeakGuide05_1 is step5_1TipArea.</summary>
    public void SetTipText(ScriptableWeakGuide script)
    {
        string step = script.GetType().Name[Prefix.Length..].TrimStart('0');
        if (Transform.FindDeep($"step{step}TipArea") is not RectTransform area)
        {
            Core.Log.Error($"The display has no place for {script.GetType().Name}.");
            return;
        }

        // The list of the team grows downwards.
        if (area.Parent is RectTransform { Name: "BelowGold" } list)
        {
            list.Height = BelowGold + (HUDHighLightController.Current?.TeamHeight ?? 0);
        }

        RectTransform box = tipTextBg.Rect;
        box.SceneObject.SetActive(true);
        box.SetParent(area, keepWorldPose: false);
        tipText.Value = Core.Inst.GetModule<ITranslateManager>()?.GetTranslation(script.Term).Replace("\\n", "\n", StringComparison.Ordinal) ?? "";

        bool isLeft = area.Pivot == Vector2.Zero;
        bool isMiddle = script is WeakGuide06_1 or WeakGuide06_2;
        Edges padding = isMiddle ? _middleOffset : isLeft ? _zeroOffset : _oneOffset;
        float widest = area.GetComponent<WidthTag>()?.Width ?? maxTipWidth;
        box.AnchorMin = box.AnchorMax = box.Pivot = area.Pivot;
        box.AnchoredPosition = Vector2.Zero;
        box.SizeDelta = box.SizeDelta with { X = MathF.Min(widest, tipText.PreferredWidth + padding.Across) };

        tipTextBg.Sprite = Core.Inst.Assets!.Load<Sprite>(Pictures + (isMiddle ? "middle" : isLeft ? "left" : "right"));
        tipTextBg.GetComponent<LayoutGroup>()!.Padding = padding;

        // Last of all: it breaks the lines for the width that the box has now.
        tipText.FixMultiLine(null, box, true);
    }

    protected override void OnCreated()
    {
        HintParts parts = new(Transform);
        (tipText, tipTextBg) = (parts.TipText, parts.TipTextBg);
        Voices.Add(tipTextBg.Rect, VoiceKind.Hint);
        tipTextBg.GetComponent<Button>()?.Clicked.Add(static () => Core.Event.Invoke(new WeakGuidePanelFinish(false)));
    }
}

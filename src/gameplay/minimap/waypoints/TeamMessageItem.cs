using System.Globalization;
using System.Numerics;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Engine.Motion;
using Tovan.Engine.Picture;
using Tovan.Vantorra.GamePlay.Model;

namespace Tovan.Vantorra.GamePlay;

/// <summary>What a driver of the own team says, for some seconds: over his car, or beside his name in the list.</summary>
public sealed class TeamMessageItem : Component
{
    private const string Open = "Open";
    private const string Bubbles = "Assets/Vantorra/Qavi/GamePlay/GameHUD/Atlas/ui_teammate_message_item_bg_";

    /// <summary>Metres of the shortest car, and by how much the longest is longer.</summary>
    private const float LeastCarSize = 4;
    private const float CarSizeRange = 1.5112929f;

    private const float ArrowInset = 10;

    private Animator? _animator;
    private TeamMessageParts _parts = null!;
    private double _until;

    // Canvas units from the corner that the bubble hangs on.
    public Vector2 TopLeftOffset { get; set; } = new(0, -20);

    public Vector2 TopRightOffset { get; set; } = new(0, -20);

    public Vector2 BotLeftOffset { get; set; } = new(0, 30);

    public Vector2 BotRightOffset { get; set; } = new(0, 30);

    /// <summary>Beside the own car, if that is the shortest of all.</summary>
    public Vector2 SelfMinOffset { get; set; } = new(100, -150);

    public Vector2 SelfMaxOffset { get; set; } = new(150, -80);

    private RectTransform Rect => (RectTransform)Transform;

    public void ShowMessage(QuickMessageId messageId, string extra)
    {
        // Who sends it may send anything.
        if (!QuickMessageUtil.IsMessage(messageId))
        {
            return;
        }

        if (QuickMessageUtil.GetMessageVoice(messageId) is { } voice && Camera.Main is { } camera)
        {
            Kernel.Inst.GetModule<IAudioManager>()?.PlayEffect(voice, camera.Transform.Position);
        }

        string bubble = Bubbles + QuickMessageUtil.GetMessageColor(messageId).ToString(CultureInfo.InvariantCulture);
        Show(_parts.Ground, bubble + ".png");
        Show(_parts.Arrow, bubble + "_arrow.png");
        _parts.Message.Value = QuickMessageUtil.GetMessageString(messageId, extra);
        _until = Clock.Time + QuickMessageUtil.GetMessageDuration(messageId);
        _animator?.ResetToFirst();
        _animator?.SetBool(Open, true);
    }

    // Where the bubble hangs on its owner, and its arrow on the bubble.

    public void SetTopLeft() => Place(new Vector2(0, 0), new Vector2(0, 1), TopLeftOffset);

    public void SetTopRight() => Place(new Vector2(1, 0), new Vector2(1, 1), TopRightOffset);

    public void SetBotLeft() => Place(new Vector2(0, 1), new Vector2(0, 0), BotLeftOffset);

    public void SetBotRight() => Place(new Vector2(1, 1), new Vector2(1, 0), BotRightOffset);

    /// <summary>Beside the own car.</summary>
    public void SetOffset(float carSize)
    {
        Vector2 offset = Vector2.Lerp(SelfMinOffset, SelfMaxOffset, MathEx.Clamp01((carSize - LeastCarSize) / CarSizeRange));
        if (Rect.AnchoredPosition != offset)
        {
            Rect.AnchorMin = Rect.AnchorMax = new Vector2(0, 1);
            Rect.Pivot = Vector2.Zero;
            Rect.AnchoredPosition = offset;
        }
    }

    protected override void OnCreated()
    {
        _animator = GetComponent<Animator>();
        _parts = new TeamMessageParts(Transform);
    }

    protected override void OnFrame()
    {
        if (_until > 0 && Clock.Time >= _until)
        {
            _until = 0;
            _animator?.SetBool(Open, false);
        }
    }

    private static void Show(Image image, string picture) => image.Sprite = Kernel.Inst.Assets?.Load<Sprite>(picture);

    private void Place(Vector2 anchor, Vector2 pivot, Vector2 offset)
    {
        Rect.AnchorMin = Rect.AnchorMax = anchor;
        Rect.Pivot = pivot;
        Rect.AnchoredPosition = offset;

        // Below the bubble it points down, above it up.
        RectTransform arrow = _parts.Arrow.Rect;
        arrow.AnchorMin = arrow.AnchorMax = new Vector2(pivot.X, pivot.Y);
        arrow.Pivot = new Vector2(pivot.X, 1);
        arrow.AnchoredPosition = new Vector2(pivot.X == 0 ? ArrowInset : -ArrowInset, 0);
        arrow.LocalScale = new Vector3(1, pivot.Y == 1 ? -1 : 1, 1);
    }
}

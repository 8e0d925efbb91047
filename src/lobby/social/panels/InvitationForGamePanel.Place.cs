using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Rect = Tovan.Engine.Maths.Rect;

namespace Tovan.Vantorra.GamingPeripheralSystem;

// The card hangs below the head of any screen. Over a window it would lie on the title and on the button that closes it: then it stands at the lower edge.
public partial class InvitationForGamePanel
{
    private const float SecondsBetweenLooks = 0.2f;

    /// <summary>What is wider is no window but a screen, part of its width.</summary>
    private const float WidestWindow = 0.9f;

    // Canvas units from the lower edge; the faces of those who wait hang below the card.
    private const float LowAlone = 12;
    private const float LowWithOthers = 104;

    private (Vector2 Anchor, Vector2 Pivot, Vector2 Position) _usualPlace;
    private bool _isLow;
    private float _sinceLook;

    private void HangUp()
    {
        _isLow = false;
        _sinceLook = SecondsBetweenLooks;
        PutCard(_usualPlace.Anchor, _usualPlace.Pivot, _usualPlace.Position);
    }

    /// <summary>Once it has gone down it stays there, since nobody should press beside it, unless a screen comes whose "Done" it would hide.</summary>
    private void KeepOffWindows(float seconds)
    {
        _sinceLook += seconds;
        if (_sinceLook >= SecondsBetweenLooks)
        {
            ButtonKeys[] buttons = SceneObject.FindComponents<ButtonKeys>();
            if (!_isLow || Array.Exists(buttons, HidesWayOn))
            {
                HangUp();
                _isLow = Array.Exists(buttons, HasWindowBelowCard);
            }

            _sinceLook = 0;
        }

        if (_isLow)
        {
            PutCard(new Vector2(0.5f, 0), new Vector2(0.5f, 0), new Vector2(0, _invitePersonItemList.Count > 1 ? LowWithOthers : LowAlone));
        }
    }

    private void PutCard(Vector2 anchor, Vector2 pivot, Vector2 position)
    {
        TsfContent.AnchorMin = TsfContent.AnchorMax = anchor;
        TsfContent.Pivot = pivot;
        TsfContent.AnchoredPosition = position;
    }

    private bool HidesWayOn(ButtonKeys button) =>
        button.Keys.Contains(Key.Enter) && OwnerRectTransform.BoundsOf((RectTransform)button.Transform).Overlaps(OwnerRectTransform.BoundsOf(TsfContent));

    private bool HasWindowBelowCard(ButtonKeys close)
    {
        if (!close.Keys.Contains(Key.Escape))
        {
            return false;
        }

        Rect window = default;
        for (Transform? at = close.Transform.Parent; at is RectTransform part; at = at.Parent)
        {
            Rect box = OwnerRectTransform.BoundsOf(part);
            if (box.Width > OwnerRectTransform.Rect.Width * WidestWindow)
            {
                break;
            }

            window = box;
        }

        return window.Overlaps(OwnerRectTransform.BoundsOf(TsfContent));
    }
}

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

    /// <summary>Once it has gone down it stays there: nobody should press beside it.</summary>
    private void KeepOffWindows(float seconds)
    {
        _sinceLook += seconds;
        if (!_isLow && _sinceLook >= SecondsBetweenLooks)
        {
            _sinceLook = 0;
            _isLow = Array.Exists(SceneObject.FindComponents<ButtonKeys>(), HasWindowBelowCard);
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

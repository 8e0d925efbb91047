using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Interface;

/// <summary>Shows in a text where its writer is, and what he has selected.</summary>
internal sealed class CaretMarks
{
    private const double BlinkSeconds = 1.06;

    private readonly Text _text;
    private readonly Image _selection;
    private readonly Image _caret;
    private double _since;

    public CaretMarks(Text text)
    {
        _text = text;
        _selection = MakeBox("Selection", Theme.Colour("accent/35"));
        _selection.Transform.SetAsFirstSibling();
        _caret = MakeBox("Caret", Theme.Colour("accent"));
    }

    /// <param name="from">Where the selection begins.</param>
    public void Show(int caret, int from, int to, bool isEditing)
    {
        _since = Clock.UnscaledTime;
        _caret.SceneObject.SetActive(isEditing);
        _selection.SceneObject.SetActive(isEditing && from < to);
        TextLayout layout = _text.Layout;
        (float x, float top, float height) = layout.CaretAt(caret);
        top += _text.TopOffset(_text.Rect.Height);
        Put(_caret.Rect, x - 1, top + (height * 0.1f), 3, height * 0.8f);
        float start = layout.CaretAt(from).X;
        float end = layout.CaretAt(to).X;
        Put(_selection.Rect, Math.Min(start, end), top + (height * 0.05f), Math.Abs(end - start), height * 0.9f);
    }

    /// <summary>Each frame while somebody writes.</summary>
    public void Blink()
    {
        bool isSeen = (Clock.UnscaledTime - _since) % BlinkSeconds < BlinkSeconds / 2;
        if (_caret.Colour.A > 0 != isSeen)
        {
            _caret.Colour = Theme.Colour(isSeen ? "accent" : "accent/0");
        }
    }

    private Image MakeBox(string name, Colour colour)
    {
        SceneObject made = new(name, typeof(RectTransform));
        made.Transform.SetParent(_text.Transform, keepWorldPose: false);
        Image image = made.AddComponent<Image>();
        image.Colour = colour;
        image.CatchesHits = false;
        return image;
    }

    private static void Put(RectTransform rect, float left, float top, float width, float height)
    {
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new Vector2(0, 1);
        rect.AnchoredPosition = new Vector2(left, -top);
        rect.SizeDelta = new Vector2(width, height);
    }
}

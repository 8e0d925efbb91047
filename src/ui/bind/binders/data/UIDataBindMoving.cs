/*
 * Moves a bar's value towards a bound float frame by frame, with the element itself holding the
 * current position. OnRefreshData places the opening value at once; later values come through
 * Show, which either jumps or only records a target. OnFrame then reads the element, takes one
 * step and writes it back until the target is reached. Subclasses supply the range and the access
 * to the value.
 */
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;

namespace QaviBind;

/// <summary>Brings a bar to a data value, at once or at an even speed.</summary>
public abstract class UIDataBindMoving<TElement> : UIDataBindOne<TElement, float>
    where TElement : Component
{
    private float m_TargetValue;
    private bool m_PlayingTween;

    /// <summary>Units a second; 0 jumps.</summary>
    public float TweenSpeed { get; set; }

    public ETweenType TweenType { get; set; } = ETweenType.DoubleWay;

    public override int Mask() => Bit(EUIBindDataType.Float);

    private protected abstract (float Min, float Max) RangeOf(TElement element);

    private protected abstract float Read(TElement element);

    private protected abstract void Write(TElement element, float value);

    protected override void OnRefreshData()
    {
        base.OnRefreshData();

        // What a screen opens with stands there from the start.
        if (Element)
        {
            Jump(Element, GetFirstValue<float>());
        }
    }

    protected override void Show(TElement element, float value)
    {
        // A value that comes during a move replaces the target only, so the bar goes on from where
        // it stands.
        if (TweenSpeed > 0 && App.IsPlaying)
        {
            m_TargetValue = value;
            m_PlayingTween = true;
        }
        else
        {
            Jump(element, value);
        }
    }

    protected override void OnFrame()
    {
        if (!m_PlayingTween || TweenSpeed <= 0 || !Element)
        {
            return;
        }

        float value = Read(Element);
        if (MathEx.NearlyEqual(value, m_TargetValue))
        {
            m_PlayingTween = false;
            return;
        }

        // Scaled by frame time, so speed does not depend on frame rate.
        float step = TweenSpeed * Clock.DeltaTime;
        (float min, float max) = RangeOf(Element);
        bool isStraight = TweenType == ETweenType.DoubleWay || (TweenType == ETweenType.IncreaseOnly ? m_TargetValue > value : m_TargetValue < value);
        if (isStraight)
        {
            // A step longer than the distance lands on the target and ends the move; an equal one
            // is ended by the next frame's comparison.
            m_PlayingTween = step <= MathF.Abs(m_TargetValue - value);
            Write(Element, MathEx.MoveTowards(value, m_TargetValue, step));
        }
        else if (TweenType == ETweenType.IncreaseOnly)
        {
            // With range 0 to 1, value 0.8, target 0.3 and step 0.15, the bar goes to 0.95, then
            // to 0, and from there straight up to 0.3.
            Write(Element, value + step >= max ? min : value + step);
        }
        else
        {
            Write(Element, value - step <= min ? max : value - step);
        }
    }

    private void Jump(TElement element, float value)
    {
        // The target is set too and the move stopped, or OnFrame would pull the bar back to an
        // older target.
        m_TargetValue = value;
        m_PlayingTween = false;
        Write(element, value);
    }
}

public sealed class UIDataBindSlider : UIDataBindMoving<Slider>
{
    private protected override (float Min, float Max) RangeOf(Slider element) => (element.Min, element.Max);

    private protected override float Read(Slider element) => element.Value;

    private protected override void Write(Slider element, float value) => element.Value = value;
}

using Tovan.Engine.Interface;

namespace QaviBind;

/// <summary>A click that carries where and how it happened.</summary>
public sealed class UIEventBindClickPointerEventData : UIEventBindClick
{
    protected override IReadOnlyList<EUIEventParamType> GetFilterParamType() => [EUIEventParamType.Object];

    protected override void OnUIEvent(PointerEvent pointer)
    {
        if (UIEvent is { } raised)
        {
            UIEventBaseHelper.Invoke<object>(raised, pointer);
        }
    }
}

using Tovan.Engine;
using Tovan.Vantorra.TovanUIExtend.Common;

namespace Tovan.Vantorra.TovanUIExtend.WheelConfig;

/// <summary>A tab with a picture of the wheels that it stands for.</summary>
public sealed class WheelMenuItem(string name, Transform parent, Transform tab, Transform? content) : TabItem(name, parent, tab, content)
{
    /// <param name="index">0 the rear wheels, 1 the front ones, 2 all.</param>
    public void SetType(int index)
    {
        WheelTabParts parts = new(Tf);
        parts.OnIcon.Sprite = UIUtils.GetWheelConfigTabSprite(index, true);
        parts.OffIcon.Sprite = UIUtils.GetWheelConfigTabSprite(index, false);
    }
}

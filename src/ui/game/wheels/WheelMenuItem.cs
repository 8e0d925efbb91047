using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.TovanUIExtend.Common;

namespace Tovan.Vantorra.TovanUIExtend.WheelConfig;

/// <summary>A tab with a picture of the wheels that it stands for.</summary>
public sealed class WheelMenuItem(string name, Transform parent, Transform tab, Transform? content) : TabItem(name, parent, tab, content)
{
    /// <param name="index">0 the rear wheels, 1 the front ones, 2 all.</param>
    public void SetType(int index)
    {
        Show(_select, index, isSelect: true);
        Show(_unSelect, index, isSelect: false);
    }

    private static void Show(TovanImage? look, int index, bool isSelect)
    {
        if (look && look.Transform.GetComponentFromChild<TovanImage>("CarIcon") is { } icon)
        {
            icon.Sprite = UIUtils.GetWheelConfigTabSprite(index, isSelect);
        }
    }
}

using cfg;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.TovanUIExtend;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A page of modes. That of the ranked ones carries a lock until the player may enter them.</summary>
public sealed class SelectTabItem(string name, Transform parent, Transform tab, Transform content, ModeSelectType type) : TabItem(name, parent, tab, content)
{
    public ModeSelectType Type { get; } = type;

    public void ShowLock(bool isLocked) => new ModeTabParts(Tf).Lock.SetActive(isLocked);
}

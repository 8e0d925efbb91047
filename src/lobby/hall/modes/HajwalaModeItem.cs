using cfg;
using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>A mode for everybody: it has no size of teams and no lock.</summary>
public sealed class HajwalaModeItem : ModeItem
{
    public override void SetReference(Transform transform) => Find(transform);

    public override void UpdateData(ShowGameModeConfig config, bool isunlock) => base.UpdateData(config, isunlock: true);
}

using Tovan.Engine.Physics;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Vantorra.Logic.Tutorial;

/// <summary>A place that a scripted drive waits for. It is silent unless a drive is being recorded.</summary>
public sealed class RecordEventTrigger : NamedPlace
{
    protected override void Tell(string name, Collider other)
    {
        if (AutoRecord.Running is { autoDriving: true })
        {
            Kernel.Event.Invoke(EventName.GUIDE_RECORD_EVENT, name);
        }
    }
}

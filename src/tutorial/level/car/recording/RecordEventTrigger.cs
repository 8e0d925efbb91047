using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Vantorra.Logic.Tutorial;

/// <summary>A place that a scripted drive waits for. It is silent unless a drive is being recorded.</summary>
public sealed class RecordEventTrigger : Component
{
    public bool enableEnter = true;
    public string enterName = "";
    public bool enableStay = true;
    public string stayName = "";
    public bool enableExit = true;
    public string exitName = "";

    protected override void OnTriggerEntered(Collider other) => Tell(enableEnter, enterName);

    protected override void OnTriggerStayed(Collider other) => Tell(enableStay, stayName);

    protected override void OnTriggerExited(Collider other) => Tell(enableExit, exitName);

    private static void Tell(bool isEnabled, string name)
    {
        if (isEnabled && name != "" && SceneObject.FindComponent<AutoRecord>() is { autoDriving: true })
        {
            Kernel.Event.Invoke(EventName.GUIDE_RECORD_EVENT, name);
        }
    }
}
